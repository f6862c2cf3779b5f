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

void ExpectNear(Platform::Vec3 found, Platform::Vec3 expected);

class SceneTest : public testing::Test {
protected:
    SceneTest();
    // While the test's own members still live; its locals are gone, so no step may run before the nodes are.
    void TearDown() override;
    ~SceneTest() override;
    static void Frame(double seconds = 0.02) { Platform::App::Frame(seconds); }
    // Returns how many errors were logged so far. A test that counts them has expected them; later ones still fail it.
    static size_t Errors();

    Platform::Node& root = Platform::Node::Root();
};
