#include "game/rewards/RewardsTest.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"

using namespace Game;

namespace {

class FlightsTest : public RewardsTest {
protected:
    using Done = Callback<>;
    static FlyObjectManager& Flights() { return FlyObjectManager::Instance(); }
    // Returns the seconds until the flight calls back.
    static double TimeOf(const std::function<void(Done)>& fly) {
        auto landed = std::make_shared<bool>(false);
        double start = Clock::GameTime();
        fly(Unowned([landed] { *landed = true; }));
        while (!*landed && Clock::GameTime() < start + 10) Frame();
        return Clock::GameTime() - start;
    }
};

TEST_F(FlightsTest, EachFlightTakesItsTimeAndLeavesNothingBehind) {
    Node* view = Node::Create("View", &Bar());
    Vec3 from{0, 0}, near{1, 0}, far{8, 0};
    RewardData slot{.node = view, .type = 1, .num = 1};
    const struct {
        double seconds;
        std::function<void(Done)> fly;
    } cases[] = {
        {0.8, [&](Done done) { Flights().FlyObject(view, from, far, {.showEffect = true}, done); }},
        {0.7, [&](Done done) { Flights().FlyObject(view, from, far, {.delayTime = 0.2f, .append = false}, done); }},
        {0.8, [&](Done done) { Flights().FlyObject(view, from, near, far, {}, done); }},
        {1, [&](Done done) { Flights().FlyObjectUpStraight(view, from, far, {}, done); }},
        {1.3, [&](Done done) { Flights().FlyObjectUpStraight(view, from, far, {.scale = 2}, done); }},
        {1.6, [&](Done done) { Flights().FlyObject(1, from, *view, prizeFlight, done); }},
        {0.8, [&](Done done) { Flights().FlyObject(6, 1, far, *view, 0.8f, done); }},
        {0.65, [&](Done done) { Flights().FlyObject(1, from, near, done); }},
        {0.8, [&](Done done) { Flights().FlyObject(1, from, far, done); }},
        {1.1,
         [&](Done done) {
             Flights().FlyCurrency({1, 2}, from, {}, done);
         }},
        {0,
         [&](Done done) {
             Flights().FlyCurrency({1, 0}, from, {}, done);
         }},
        {0,
         [&](Done done) {
             Flights().FlyCurrency(nullptr, {UserData::Coin, 5}, from, {}, done);
         }},
        {0.8, [&](Done done) { Flights().PerformFly(UserData::Coin, 9, from, far, done); }},
        {1.8, [&](Done done) { Flights().FlyObject(std::vector(3, slot), nullptr, done); }},
        {1.3,
         [&](Done done) {
             Flights().FlyObject(ResList{{1, 1}}, done);
         }},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        EXPECT_NEAR(TimeOf(row.fly), row.seconds, 0.08);
        Run(1);
        EXPECT_EQ(Flights().EffectRoot().ChildCount(), 0);
    }
}

TEST_F(FlightsTest, AnItemFindsItsCellOnABoardThatMoves) {
    const Vec3 cell{8, 0}, move{0, 2};
    Node* board = Node::Create("Board", &root);
    bool hasLanded = false;
    Flights().FlyObject(1, {}, cell, Unowned([&] { hasLanded = true; }), board);
    Run(0.4);
    board->SetPosition(board->Position() + move);
    while (!hasLanded) Frame();
    EXPECT_LT((Flights().EffectRoot().Child(0)->Position() - cell - move).Length(), 0.01f);
}

TEST_F(FlightsTest, AListFliesExperienceFirstAndItemsLastWhileInputIsLocked) {
    ResList list{{UserData::Coin, 50}, {1, 1}, {UserData::Exp, 1}, {UserData::Coin, 30}};
    Data().AddRes(list, why);
    Hear("MERGE_REWARD_REFRESH");
    int ends = 0;
    Flights().FlyObject(list, Unowned([&] { ++ends; }));
    Flights().FlyObject(ResList{{UserData::Energy, 0}}, Unowned([&] { ++ends; }));  // overlaps, and ends first
    auto& bars = CurrencyGroupManager::Instance();
    Run(1.7);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(Input::IsLocked());
    EXPECT_EQ(bars.GetShown(UserData::Exp), 1);
    EXPECT_EQ(Coins(), "0");
    Run(2.6);
    EXPECT_EQ(Coins(), "80");
    EXPECT_TRUE(heard.empty());
    Run(2.2);
    EXPECT_EQ(heard.size(), 1u);
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(Input::IsLocked());
}

TEST_F(FlightsTest, KilledFlightsReleaseTheInputAndTheCounters) {
    Data().AddRes(UserData::Coin, 50, why);
    Flights().FlyObject(ResList{{UserData::Coin, 50}});
    Run(0.2);
    Tween::KillAll();
    Run(1.2);
    EXPECT_FALSE(Input::IsLocked());
    EXPECT_EQ(Coins(), "50");
}

TEST_F(FlightsTest, OnlyTheLatestFlightToTheBarAnnouncesItsCount) {
    Hear("UserDataUpdate");
    for (int id : {UserData::Coin, UserData::Diamond}) {
        Flights().FlyCurrency(CurrencyGroupManager::Instance().Bar(), {id, 1}, {}, {});
        Run(0.1);
    }
    Run(1.5);
    EXPECT_EQ(heard.size(), 1u);
}

}
