#include "framework/Presence.h"

#include <vector>

#include "platform/SceneTest.h"
#include "platform/time/Timers.h"

using namespace Framework;

namespace {

class PresenceTest : public SceneTest {
protected:
    Presence& presence = Presence::Instance();
    OfPlayer<std::vector<int>> prizes;
    Platform::CallbackList<> answers;
    int calls = 0;
};

TEST_F(PresenceTest, WhatWaitsForAPlayerEndsWithThem) {
    prizes->push_back(1);  // prepared by the loading
    presence.Begin();
    EXPECT_EQ(prizes->size(), 1u);
    Platform::After(Presence::Owner(), 1, [this] { ++calls; });
    answers.Add({Presence::Owner(), [this] { ++calls; }});

    presence.End();
    EXPECT_FALSE(Presence::IsThere());
    EXPECT_TRUE(prizes->empty());
    presence.Begin();
    for (int i = 0; i < 100; ++i) Frame();
    answers.Raise();
    EXPECT_EQ(calls, 0);
}

TEST_F(PresenceTest, AListenerOfTheEndAlreadyFindsNobody) {
    presence.Begin();
    prizes->push_back(1);
    presence.ended.Add({&presence, [this] { calls += !Presence::IsThere() && prizes->empty(); }});
    presence.End();
    EXPECT_EQ(calls, 1);
}

}
