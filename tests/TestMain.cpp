// The main function of every test program. After each test it checks the log, and ends the run so that no singleton
// carries state into the next test.
#include <gmock/gmock.h>
#include <malloc.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "ExpectError.h"
#include "framework/Singleton.h"
#include "platform/audio/Audio.h"
#include "platform/core/LoggedErrors.h"
#include "platform/scene/Tree.h"

namespace {

std::vector<std::string> expectedErrors;

void CheckErrors() {
    const std::vector<std::string> logged = Platform::Log::TakeErrors(), expected = std::exchange(expectedErrors, {});
    auto contains = [](const std::string& error, const std::string& part) { return error.find(part) != error.npos; };
    for (const std::string& error : logged)
        if (std::ranges::none_of(expected, [&](const std::string& part) { return contains(error, part); }))
            ADD_FAILURE() << "This error was logged without an ExpectError: " << error;
    for (const std::string& part : expected)
        if (std::ranges::none_of(logged, [&](const std::string& error) { return contains(error, part); }))
            ADD_FAILURE() << "This error was expected, but not logged: " << part;
}

class TestCleanup : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        Framework::Singletons::EndRun();
        CheckErrors();
    }
};

}

void ExpectError(std::string part) {
    expectedErrors.push_back(std::move(part));
}

int main(int count, char** words) {
    // Each test loads the same textures again. Reusing their memory takes half the time of asking the system for it.
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    testing::InitGoogleMock(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new TestCleanup);
    Platform::Audio::Begin(/*withDevice=*/false);
    int result = RUN_ALL_TESTS();
    Platform::Tree::Sweep();  // The leak checker would report the nodes that the last test destroyed.
    return result;
}

#ifdef __SANITIZE_ADDRESS__
// The font library, which the drawing of vector art loads, never frees its configuration.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig";
}
#endif
