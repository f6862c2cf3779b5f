// The HTTP client against real servers, whole and broken ones.
#include "platform/net/Http.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "ExpectError.h"
#include "local/Services.h"
#include "platform/core/Clock.h"
#include "platform/core/Lockstep.h"
#include "platform/core/Threads.h"
#include "platform/data/OrderedMap.h"
#include "platform/net/HttpInLockstep.h"

// The HTTP library finds this in the place of the system's function.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
    static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (name && std::string_view(name) == "silent.example") std::this_thread::sleep_for(std::chrono::seconds(5));
    return system(name, service, hints, found);
}

namespace {

using namespace Platform;
namespace fs = std::filesystem;

struct HttpTest : testing::Test {
    const fs::path folder = fs::temp_directory_path() / ("http-" + std::to_string(getpid()));
    std::unique_ptr<Local::Services> services;
    std::string content = std::string(9'000'000, 'x'), url;

    void SetUp() override {
        for (size_t i = 0; i < content.size(); i++) content[i] = static_cast<char>(i % 251);
        fs::create_directories(folder);
        std::ofstream(folder / "big", std::ios::binary) << content;
        services = std::make_unique<Local::Services>(Local::Options{.resourceFolder = folder});
        url = services->ResourceAddress() + "big";
    }
    void TearDown() override { fs::remove_all(folder); }

    template <class Condition>
    static void WaitUntil(Condition condition) {
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition() && std::chrono::steady_clock::now() < end) {
            DrainMainQueue();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        DrainMainQueue();
    }
    HttpAnswer Ask(HttpRequest request) {
        HttpAnswer got;
        int answers = 0;
        Http::Send(std::move(request), Unowned([&](const HttpAnswer& answer) { got = answer, answers++; }));
        EXPECT_EQ(answers, 0);
        WaitUntil([&] { return answers > 0; });
        EXPECT_EQ(answers, 1);
        return got;
    }
};

TEST_F(HttpTest, EveryEndIsToldApart) {
    EXPECT_EQ(Ask({.url = url}).body, content);
    auto part = Ask({.url = url, .headers = {{"Range", "bytes=8999990-9000000"}}});
    EXPECT_EQ(part.status, 206);
    EXPECT_EQ(part.body, content.substr(8999990));
    auto head = Ask({.method = "HEAD", .url = url});
    EXPECT_EQ(head.Header("content-length"), "9000000");
    EXPECT_EQ(Ask({.url = url + "?"}).status, 200);
    EXPECT_EQ(Ask({.url = services->ResourceAddress() + "none"}).status, 404);
    EXPECT_EQ(Ask({.method = "POST", .url = services->GameAddress() + "/none"}).status, 404);  // also without a body

    services->Add({.refuse = true});
    auto refused = Ask({.method = "HEAD", .url = url});
    EXPECT_EQ(refused.end, HttpEnd::Failed);
    services->Add({.cutAfter = 5000});
    auto cut = Ask({.url = url});
    EXPECT_EQ(cut.end, HttpEnd::Failed);
    EXPECT_EQ(cut.body.size(), 5000u);
    services->Add({.delayMs = 600});
    EXPECT_EQ(Ask({.url = url, .timeout = 0.2}).end, HttpEnd::Timeout);
    services->SetOnline(false);
    auto offline = Ask({.url = url});
    EXPECT_EQ(offline.end, HttpEnd::Failed);
    EXPECT_EQ(offline.status, 0);
}

TEST_F(HttpTest, ANameServerThatDoesNotAnswerHoldsNobodyUp) {
    setenv("no_proxy", "silent.example", 1);
    const double begin = Clock::RealTime();
    EXPECT_EQ(Ask({.url = "http://silent.example/", .connectTimeout = 0.1}).end, HttpEnd::ConnectTimeout);
    EXPECT_TRUE(Ask({.method = "HEAD", .url = url}).IsGood());
    EXPECT_LT(Clock::RealTime() - begin, 3);
    unsetenv("no_proxy");
}

TEST_F(HttpTest, OnlyWhoAllowsItIsSentElsewhereAndOnlyOnTheWeb) {
    const std::string moved = services->GameAddress() + "/moved/big",
                      store = services->GameAddress() + "/track/click/x";
    EXPECT_EQ(Ask({.url = moved}).status, 302);
    EXPECT_TRUE(Ask({.url = moved, .redirections = 1}).body == content);
    EXPECT_EQ(Ask({.url = store}).Header("Location"), "market://details?id=x");
    EXPECT_EQ(Ask({.url = store, .redirections = 5}).end, HttpEnd::Failed);
}

TEST_F(HttpTest, LocalFilesForgedHeadersAndOverlongAnswersFail) {
    EXPECT_EQ(Ask({.url = "file://" + (folder / "big").string()}).end, HttpEnd::Failed);
    EXPECT_EQ(Ask({.url = url, .headers = {{"x-token", "a\r\nx-admin: 1"}}}).end, HttpEnd::Failed);
    EXPECT_EQ(services->CountRequests(""), 0);

    auto overlong = Ask({.url = url, .limit = 100'000});
    EXPECT_EQ(overlong.end, HttpEnd::Failed);
    EXPECT_EQ(overlong.body.size(), 0u) << "its length was announced";
    EXPECT_TRUE(Ask({.method = "HEAD", .url = url, .limit = 100'000}).IsGood());

    setenv("http_proxy", "http://127.0.0.1:1", 1);
    EXPECT_TRUE(Ask({.url = url, .limit = content.size()}).IsGood());
    unsetenv("http_proxy");
}

TEST_F(HttpTest, ALongBodyMayComeSlowlyButNotStall) {
    services->Add({.path = "/resources/big", .pieceMs = 300});
    services->Add({.path = "/resources/none", .delayMs = 4000});
    OrderedMap<std::string, HttpEnd> ends;
    for (std::string name : {"big", "none"})
        Http::Send({.url = services->ResourceAddress() + name,
                    .headers = {{"Range", "bytes=8300000-"}},
                    .timeout = 2,
                    .mayTakeLong = true},
                   Unowned([&ends, name](const HttpAnswer& answer) { ends[name] = answer.end; }));
    WaitUntil([&] { return ends.Count() == 2; });
    EXPECT_EQ(ends["big"], HttpEnd::Finished);
    EXPECT_EQ(ends["none"], HttpEnd::Timeout);
}

TEST_F(HttpTest, ABodyCanBeTakenInPiecesEvenByASlowReader) {
    ExpectError("a listener for a download failed");
    std::string collected;
    size_t largest = 0;
    bool ended = false;
    Http::Send({.url = url}, Unowned([&](const HttpAnswer& answer) { ended = answer.IsGood() && answer.body.empty(); }),
               Unowned([&](const HttpAnswer& head, std::string_view bytes) {
                   EXPECT_EQ(head.status, 200);
                   EXPECT_EQ(head.Header("Content-Length"), "9000000");
                   collected += bytes;
                   largest = std::max(largest, bytes.size());
                   throw std::runtime_error("a reader that fails hears the rest all the same");
               }));
    std::this_thread::sleep_for(std::chrono::milliseconds(300));  // no frame in all this time
    WaitUntil([&] { return ended; });
    EXPECT_TRUE(ended);
    EXPECT_TRUE(collected == content);
    EXPECT_LE(largest, 4u << 20);
}

TEST_F(HttpTest, InLockstepOnlyFramesDecideWhenAnAnswerComes) {
    constexpr int never = 1000;
    const struct {
        Local::Fault fault;
        int abortAfter, frames;  // of a second each
        HttpEnd end;
    } cases[] = {{{}, never, 1, HttpEnd::Finished},
                 {{.delayMs = 30'000}, never, 31, HttpEnd::Finished},
                 {{.delayMs = 30'000, .refuse = true}, never, 31, HttpEnd::Failed},
                 {{.delayMs = 90'000}, never, 61, HttpEnd::Timeout},
                 {{.delayMs = 30'000}, 5, 6, HttpEnd::Aborted}};
    Lockstep lockstep;
    Clock::UseManual(0);
    for (const auto& wanted : cases) {
        services->Add(wanted.fault);
        std::vector<HttpEnd> ends;
        auto handle = Http::Send({.method = "HEAD", .url = url},
                                 Unowned([&](const HttpAnswer& answer) { ends.push_back(answer.end); }));
        int frames = 0;
        for (; ends.empty() && frames < never; ++frames) {
            if (frames == wanted.abortAfter) handle.Abort();
            Clock::BeginFrame(1);
            StepHttpInLockstep();
            DrainMainQueue();
        }
        EXPECT_EQ(frames, wanted.frames);
        EXPECT_EQ(ends, std::vector{wanted.end});
    }
    Clock::UseSystem();
}

TEST_F(HttpTest, AnAbortedRequestStillAnswersOnce) {
    services->Add({.delayMs = 300});
    int answers = 0;
    HttpEnd end{};
    auto handle = Http::Send({.url = url}, Unowned([&](const HttpAnswer& answer) { answers++, end = answer.end; }));
    handle.Abort();
    handle.Abort();
    EXPECT_EQ(answers, 0);
    WaitUntil([&] { return answers > 0; });
    EXPECT_EQ(end, HttpEnd::Aborted);
    handle.Abort();
    EXPECT_EQ(Ask({.url = url}).body.size(), content.size());
    EXPECT_EQ(answers, 1);
}

}
