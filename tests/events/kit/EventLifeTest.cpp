// Every event that an EventSetup has registered is tested here. To try a single one: EVENT=postcard_day ./test kit
#include "events/kit/EventLife.h"

using namespace Game;

namespace {

// The events are known only once the game runs, so each of these tests takes its share of them.
constexpr size_t Shares = 8;
class EventLifeTest : public EventLife, public testing::WithParamInterface<size_t> {};

TEST_P(EventLifeTest, NothingIsLostOrPaidTwiceAndNoIconStays) {
    Begin();
    std::vector<std::string> keys = RegisteredKeys();
    ASSERT_FALSE(keys.empty());
    for (size_t i = GetParam(); i < keys.size() && !HasFailure(); i += Shares) Live(keys[i]);
}

TEST_P(EventLifeTest, WhatThePlayerHasClosedStaysClosed) {
    Begin();
    const std::vector<std::string> keys = RegisteredKeys();
    for (const std::string scene : {"board", "home"}) {
        SCOPED_TRACE(scene);
        if (scene == "home") Play("back", "until state BackHome 5", "until idle");
        for (size_t i = GetParam(); i < keys.size(); i += Shares) LeaveClosed(keys[i], scene);
    }
}

TEST_P(EventLifeTest, NoIconLeadsANewGroupOfPlayersToNothing) {
    Begin();
    const std::vector<std::string> keys = RegisteredKeys();
    for (size_t i = GetParam(); i < keys.size(); i += Shares) JoinInANewGroup(keys[i]);
}

INSTANTIATE_TEST_SUITE_P(, EventLifeTest, testing::Range(size_t{0}, Shares));

TEST_F(EventLife, AllEventsRunSideBySide) {
    Begin();
    for (const std::string& key : RegisteredKeys()) Play("option event-join " + key);
    Dismiss();
    for (const std::string& key : RegisteredKeys()) Play("option event-earn " + key);
    Dismiss();
    for (const std::string& key : RegisteredKeys()) EXPECT_TRUE(EventTrials::Find(key).model->IsRunning()) << key;
}

}
