#include <vector>

#include "platform/SceneTest.h"

void ExpectNear(Platform::Vec3 found, Platform::Vec3 expected) {
    EXPECT_LT((found - expected).Length(), 1e-3f) << found.x << ' ' << found.y << ' ' << found.z;
}

SceneTest::SceneTest() {
    Platform::App::Begin();
    Platform::Clock::UseManual(0);
    Platform::Log::ClearEntries();
    Platform::Log::SetEcho(Platform::Log::Level::Silent);
}

void SceneTest::TearDown() {
    for (Platform::Node* child : std::vector(root.Children())) child->DestroyNow();
    Frame(0);
}

SceneTest::~SceneTest() {
    Platform::Log::SetEcho(Platform::Log::Level::Warning);
    Platform::Clock::UseSystem();
}

size_t SceneTest::Errors() {
    Platform::Log::TakeErrors();
    return Platform::Log::Entries(Platform::Log::Level::Error).size();
}
