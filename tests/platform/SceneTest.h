#pragma once
// Base of tests that put nodes into the tree and run frames. Every test begins and ends with an empty tree, and only
// Frame moves the clocks.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "ExpectError.h"
#include "platform/App.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/core/LoggedErrors.h"
#include "platform/scene/Node.h"

inline void ExpectNear(Platform::Vec3 found, Platform::Vec3 expected) {
    EXPECT_LT((found - expected).Length(), 1e-3f) << found.x << ' ' << found.y << ' ' << found.z;
}

class SceneTest : public testing::Test {
protected:
    SceneTest() {
        Platform::App::Begin();
        Platform::Clock::UseManual(0);
        Platform::Log::ClearEntries();
        Platform::Log::SetEcho(Platform::Log::Level::Silent);
    }
    // While the test's own members still live; its locals are gone, so no step may run before the nodes are.
    void TearDown() override {
        for (Platform::Node* child : std::vector(root.Children())) child->DestroyNow();
        Frame(0);
    }
    ~SceneTest() override {
        Platform::Log::SetEcho(Platform::Log::Level::Warning);
        Platform::Clock::UseSystem();
    }
    static void Frame(double seconds = 0.02) { Platform::App::Frame(seconds); }
    // Returns how many errors were logged so far. A test that counts them has expected them; later ones still fail it.
    static size_t Errors() {
        Platform::Log::TakeErrors();
        return Platform::Log::Entries(Platform::Log::Level::Error).size();
    }

    Platform::Node& root = Platform::Node::Root();
};
