#include "game/rewards/RewardsTest.h"

#include "game/rewards/RewardRow.h"
#include "game/rewards/UIPopupRewardController.h"
#include "game/rewards/chest/UIGameGetRewardController.h"
#include "platform/assets/Atlas.h"
#include "platform/input/Input.h"
#include "platform/widgets/Image.h"
#include "ui/windows/WindowTurn.h"

using namespace Game;

namespace {

using testing::ElementsAre;

TEST_F(RewardsTest, AWindowThatClaimsAndClosesIsNotCalledBack) {
    Node* window = Node::Create("window", &root);
    int calls = 0;
    CommonRewardManager::Instance().PopCommonReward({{UserData::Coin, 5}}, Grant::Now, why, {window, [&] { ++calls; }});
    window->Destroy();
    Collect();
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(Coins(), "5");
}

TEST_F(RewardsTest, ARewardRowFitsAnyNumberOfRewards) {
    Node* window = Views::Create("Merge/UIPopupMergeLevelTips", &Bar());
    auto& row = window->Child<RewardRow>("Root/ContentGroup/UnitList");
    for (size_t count : {1, 4, 5, 20, 2, 0}) {
        row.Show(ResList(count, {UserData::Coin, 1000}));
        EXPECT_EQ(size_t(std::ranges::count_if(row.GetNode().Children(), &Node::IsActiveSelf)), count);
        std::vector<Rect> taken;
        for (size_t i = 0; i < count; ++i) {
            const Node& slot = row.Slot(i);
            Vec2 size = slot.Size() * slot.LocalScale().x, corner = slot.LocalPosition().XY() - size / 2;
            Rect place{corner.x, corner.y, size.x, size.y};
            EXPECT_GT(place.Intersect(row.GetNode().LocalRect()).width, size.x * 0.9f) << count;
            EXPECT_GT(place.Intersect(row.GetNode().LocalRect()).height, size.y * 0.9f) << count;
            for (const Rect& other : taken) EXPECT_FALSE(place.Overlaps(other)) << count;
            taken.push_back(place);
            EXPECT_EQ(slot.Child<Text>("Count").GetText(), "1,000");
        }
    }
}

TEST_F(RewardsTest, TheBarCountsWhenTheGainLands) {
    Data().AddRes(UserData::Coin, 1'200, why);
    bool landed = false;
    FlyObjectManager::Instance().FlyCurrency(CurrencyGroupManager::Instance().Bar(), {UserData::Coin, 1'200}, {}, {},
                                             Unowned([&] { landed = true; }));
    Run(0.7);
    EXPECT_EQ(Coins(), "0");
    Run(1.5);  // the first coin lands after 0.8 s, and the sixth 1.5 s later
    EXPECT_FALSE(landed);
    Run(0.2);
    EXPECT_TRUE(landed);
    EXPECT_EQ(Coins(), "1,200");

    Data().ConsumeRes(UserData::Coin, 200, why);  // no flight: at once
    Run(0.5);
    EXPECT_EQ(Coins(), "1,000");
}

TEST_F(RewardsTest, ACounterNeitherRunsAheadOfTheFlightNorFallsBackWhenItLands) {
    auto& bars = CurrencyGroupManager::Instance();
    auto fly = [&] {
        FlyObjectManager::Instance().FlyCurrency(bars.Bar(), {UserData::Coin, 500}, {}, {});
        Run(0.7);
    };
    auto expected = bars.Expect({UserData::Coin, 500});
    Data().AddRes(UserData::Coin, 500, why);
    Run(0.5);
    expected.Release();  // a window hands it on to the flight
    fly();
    EXPECT_EQ(Coins(), "0");
    Run(2);
    EXPECT_EQ(Coins(), "500");

    Data().AddRes(UserData::Coin, 500, why);  // paid while the player was away
    Run(0.5);
    fly();
    for (int i = 0; i < 10; ++i) {
        EXPECT_EQ(Coins(), "1,000");
        Run(0.1);
    }
}

TEST_F(RewardsTest, WhatAnEventHasPaidBeforeAWindowListsItIsCountedAsItLandsToo) {
    Data().AddRes(UserData::Coin, 500, why);
    Run(0.5);
    CommonRewardManager::Instance().PopCommonReward({{UserData::Coin, 72}}, Grant::Arrived, why);
    Run(1.2);
    EXPECT_EQ(Coins(), "500");
    PopUp()->Find("Root/getRward")->Get<Button>()->clicked.Raise();
    Run(0.1);
    EXPECT_EQ(Coins(), "428");
    Run(2.2);
    EXPECT_EQ(Coins(), "500");
}

TEST_F(RewardsTest, AListOfAnyLengthIsGrantedWholeAndShownEightAtATime) {
    ResList rewards;
    for (int i = 1; i <= 19; ++i) rewards.push_back({UserData::Coin, i});
    std::vector<std::string> calls;
    auto& manager = CommonRewardManager::Instance();
    manager.PopCommonReward(rewards, Grant::Now, why, Unowned([&] { calls.push_back("end"); }),
                            Unowned([&] { calls.push_back("collect"); }));
    manager.PopCommonReward({{UserData::Coin, 1'000}}, Grant::Now, why, Unowned([&] { calls.push_back("second"); }));
    EXPECT_EQ(Data().GetRes(UserData::Coin), 1'190);

    for (const char* shown : {"36", "136", "190", "1,190"}) {
        Collect();
        EXPECT_EQ(Coins(), shown);
    }
    EXPECT_THAT(calls, ElementsAre("collect", "end", "second"));
    EXPECT_EQ(PopUp(), nullptr);
    EXPECT_EQ(Data().GetRes(UserData::Coin), 1'190);
}

TEST_F(RewardsTest, UnlimitedEnergyShowsWhenItHasBeenCollected) {
    auto energy = [] { return Bar().Find("Root/ResourcesGroup/CurrencyBarGroup1/Text")->Get<Text>()->GetText(); };
    const std::string usual = energy();
    CommonRewardManager::Instance().PopCommonReward({{UserData::Infinity_Energy, 3'600}}, Grant::Now, why);
    Run(1.2);
    EXPECT_EQ(energy(), usual);
    Collect();
    Run(1);
    EXPECT_THAT(energy(), testing::StartsWith("59:"));
    const Node* flying = CurrencyGroupManager::Instance().GetIconTransform(UserData::Energy);
    EXPECT_EQ(flying->Get<Image>()->GetSprite()->name, "energy") << "What is gained now is no endless energy.";
}

TEST_F(RewardsTest, WhatHasNowhereToFlyHoldsNothingUp) {
    std::vector<std::string> ends;
    auto& manager = CommonRewardManager::Instance();
    manager.PopCommonReward({{UserData::Hammer, 1}}, Grant::Now, why,
                            Unowned([&] { ends.push_back(PopUp() ? "too early" : "hammer"); }));
    manager.PopCommonReward({{UserData::Coin, 5}}, Grant::Now, why, Unowned([&] { ends.push_back("coins"); }));
    Collect();
    Collect();
    EXPECT_THAT(ends, ElementsAre("hammer", "coins"));
}

TEST_F(RewardsTest, AnEmptyListOpensNothingAndHoldsNothingUp) {
    std::vector<std::string> ends;
    auto& manager = CommonRewardManager::Instance();
    auto give = [&](const ResList& rewards, const char* name) {
        manager.PopCommonReward(rewards, Grant::Now, why, Unowned([&ends, name] { ends.push_back(name); }));
    };
    give({}, "nothing");
    EXPECT_FALSE(PopUp());
    give({{UserData::Coin, 5}}, "coins");
    give({}, "nothing again");
    give({{UserData::Coin, 5}}, "more coins");
    Run(0.1);
    EXPECT_THAT(ends, ElementsAre("nothing"));
    Collect();
    Collect();
    EXPECT_THAT(ends, ElementsAre("nothing", "coins", "nothing again", "more coins"));
}

TEST_F(RewardsTest, ASmallSumInPassingCollectsItselfAndKeepsNobodyWaiting) {
    std::vector<std::string> calls;
    auto& manager = CommonRewardManager::Instance();
    auto give = [&](const ResList& rewards) {
        auto* window = manager.PopCommonReward(rewards, Grant::Now, why, Unowned([&] { calls.push_back("closed"); }),
                                               Unowned([&] { calls.push_back("collected"); }));
        if (window) window->ShowInPassing();
    };
    give({{UserData::Coin, 5}});
    give({{UserData::Coin, 5'000}});
    EXPECT_EQ(Data().GetRes(UserData::Coin), 5'005);
    for (int step = 0; step < 100 && calls.size() < 2; ++step) Run(0.02);
    EXPECT_THAT(calls, ElementsAre("collected", "closed"));
    EXPECT_EQ(Coins(), "0");
    EXPECT_FALSE(Input::IsLocked());
    Collect();  // a large one has its box
    EXPECT_EQ(Coins(), "5,005");
    EXPECT_EQ(calls.size(), 4u);
}

TEST_F(RewardsTest, DebtsOfSeveralEventsAreGrantedAndNotedInOneStep) {
    std::vector<std::string> calls;
    auto& manager = CommonRewardManager::Instance();
    for (std::string event : {"race", "pond"})
        manager.PopActivityUnCollectReward(
            {{UserData::Diamond, 5}}, why, Unowned([&calls, event] { calls.push_back(event + " landed"); }),
            Unowned(
                [&, event] { calls.push_back(event + " paid " + std::to_string(Data().GetRes(UserData::Diamond))); }));
    EXPECT_EQ(Data().GetRes(UserData::Diamond), 0);

    Node& window = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupActivityUnCollectReward)->GetNode();
    for (int tap = 0; tap < 2; ++tap) window.Find("Root/Button")->Get<Button>()->clicked.Raise();
    Run(0.5);
    EXPECT_FALSE(PopUp()) << "the player has seen it all";
    EXPECT_THAT(calls, ElementsAre("race paid 5", "pond paid 10", "race landed", "pond landed"));
}

TEST_F(RewardsTest, ItemsFlyToThePlaceThatAScreenNames) {
    auto& flights = FlyObjectManager::Instance();
    Node* screen = Node::Create("Screen", &root);
    flights.AddTarget({screen, [screen](int id) { return UserData::IsResource(id) ? nullptr : screen; }});
    EXPECT_EQ(flights.FindTarget(1), screen);
    EXPECT_NE(flights.FindTarget(UserData::Coin), screen);
    EXPECT_EQ(flights.FindTarget(UserData::WildCard3), screen) << "cards without an entry icon go where items go";
    EXPECT_EQ(flights.FindTarget(UserData::Brush), nullptr);
    screen->DestroyNow();
    EXPECT_EQ(flights.GetItemFlyTarget(1), nullptr);
}

TEST_F(RewardsTest, ItemsForTheBoardLieThereBeforeTheyFlyAndShowWhenTheyLand) {
    Fill(2);
    EXPECT_FALSE(FlyObjectManager::Instance().FlyObjectToBoard(1, {}, 0.5f, 0));
    Merge().RemoveBoardItem(40, Main);
    Hear("MERGE_BOARD_REFRESH");
    EXPECT_TRUE(FlyObjectManager::Instance().FlyObjectToBoard(1, {}, 0.5f, 0));
    EXPECT_EQ(Cell(40)->id, 1);
    EXPECT_EQ(heard.size(), 0u);
    Run(0.6);
    EXPECT_EQ(heard.size(), 1u);
}

TEST_F(RewardsTest, WhoWaitsForLevelUpsIsCalledThoughTheBarWasHidden) {
    Tables::LevelList.Read(R"([{"lv": 1, "xp": 10}, {"lv": 2, "xp": 20}])");
    Data().AddRes(UserData::Exp, 10, why);
    int calls = 0;
    auto& bar = *CurrencyGroupManager::Instance().Bar();
    bar.CheckLevelUp(Unowned([&] { ++calls; }));
    Run(0.5);
    bar.GetNode().SetActive(false);
    Run(3);
    EXPECT_EQ(calls, 0);
    bar.GetNode().SetActive(true);
    Run(3);
    EXPECT_EQ(calls, 1);
    bar.CheckLevelUp(Unowned([&] { ++calls; }));
    Run(3);
    EXPECT_EQ(calls, 2);
}

TEST_F(RewardsTest, TheQueueGoesOnHoweverItsWindowIsClosed) {
    std::vector<std::string> calls;
    auto& manager = CommonRewardManager::Instance();
    EXPECT_TRUE(manager.PopCommonReward({{UserData::Coin, 500}}, Grant::Now, why,
                                        Unowned([&] { calls.push_back("end"); }),
                                        Unowned([&] { calls.push_back("collect"); })));
    EXPECT_FALSE(manager.PopTaskBoxReward({{UserData::Coin, 1}}, Grant::Now, why,
                                          Unowned([&] { calls.push_back(PopUp() ? "open" : "closed"); })));
    UIManager::Instance().CloseAllWindows();
    CurrencyGroupManager::Instance().Show();
    Run(0.6);
    EXPECT_THAT(calls, ElementsAre("collect", "end"));
    EXPECT_EQ(Coins(), "500");
    Collect();
    EXPECT_THAT(calls, ElementsAre("collect", "end", "closed"));
    EXPECT_EQ(Coins(), "501");
}

TEST_F(RewardsTest, ThePlayerGoesOnWhileThePrizeFliesButNothingOpensUnasked) {
    UIManager::Instance().OpenHomeWindow(UINameConst::UICommonNormalBox);  // any window below
    const auto& bar = *CurrencyGroupManager::Instance().Bar();
    std::vector<std::string> calls;
    CommonRewardManager::Instance().PopCommonReward({{UserData::Coin, 500}}, Grant::Now, why,
                                                    Unowned([&] { calls.push_back(Coins()); }));
    Run(1.2);
    PopUp()->Find("Root/getRward")->Get<Button>()->clicked.Raise();
    Run(0.6);
    EXPECT_FALSE(PopUp());
    EXPECT_FALSE(Input::IsLocked());
    EXPECT_THAT(calls, ElementsAre("0"));
    EXPECT_TRUE(WindowTurn::IsTaken());
    EXPECT_TRUE(bar.LiftedOrder()) << "the counter would lie behind the window";
    Run(2);
    EXPECT_EQ(Coins(), "500");
    EXPECT_FALSE(WindowTurn::IsTaken());
    EXPECT_FALSE(bar.LiftedOrder());
}

TEST_F(RewardsTest, ThePopUpPutsTheBarBackWhereAWindowBelowHadLiftedIt) {
    auto& bar = *CurrencyGroupManager::Instance().Bar();
    bar.SetCanvasSortOrder(7);
    CommonRewardManager::Instance().PopNewbieBoxReward({{UserData::Coin, 5}}, ShowRewardType::New4);
    EXPECT_NE(bar.LiftedOrder(), 7);
    Collect();
    EXPECT_EQ(bar.LiftedOrder(), 7);
    EXPECT_EQ(Data().GetRes(UserData::Coin), 0) << "the caller grants what is in such a box";
}

TEST_F(RewardsTest, ACountStartsBelowItsGoalButNotBelowZero) {
    int calls = 0;
    auto& bars = CurrencyGroupManager::Instance();
    bars.Bar()->InitText(UserData::Coin, 9);
    bars.UpdateText(UserData::Coin, 50, 30, 0.5f, Unowned([&] { ++calls; }));
    EXPECT_EQ(Coins(), "0");
    bars.UpdateText(UserData::Hammer, 1, 1, 0.5f, Unowned([&] { ++calls; }));
    EXPECT_EQ(calls, 1);
    Run(0.6);
    EXPECT_EQ(Coins(), "30");
    EXPECT_EQ(calls, 2);
}

TEST_F(RewardsTest, AChestIsGrantedAtOnceAndClaimedWhenItHasOpened) {
    int claims = 0;
    Ref chest = UIGameGetRewardController::ShowAndUpdateUserData(ResList(9, {UserData::Coin, 10}), ChestType::Stage,
                                                                 why, Unowned([&] { ++claims; }));
    EXPECT_EQ(Data().GetRes(UserData::Coin), 90);
    Run(0.8);
    chest->OnBack();
    EXPECT_EQ(claims, 0);
    Run(0.6);
    chest->OnBack();
    EXPECT_EQ(claims, 1);
}

// A tip by a thing at the edge moves onto the screen; its tail still points at the thing.
TEST_F(RewardsTest, TipsStayOnTheScreenAndPointAtTheirThing) {
    const struct {
        Vec3 thing;
        TipDirection direction;
    } cases[] = {{{3.6f, 0}, TipDirection::Top},
                 {{-3.6f, 0}, TipDirection::Bottom},
                 {{3, -6.5f}, TipDirection::Left},
                 {{-3, 6.5f}, TipDirection::Right}};
    for (const auto& row : cases) {
        CommonRewardManager::Instance().ShowNormalBoxReward(row.thing, ResList(5, {UserData::Coin, 1}), row.direction);
        Run(0.4);
        Node& root =
            *UIManager::Instance().GetOpenedWindowByPath(UINameConst::UICommonNormalBox)->GetNode().Find("Root");
        Vec3 corners[4];
        root.GetWorldCorners(corners);
        EXPECT_GE(corners[0].x, -3.85f);
        EXPECT_GE(corners[0].y, -6.84f);
        EXPECT_LE(corners[2].x, 3.85f);
        EXPECT_LE(corners[2].y, 6.84f);
        EXPECT_LT((root.Find("Tail")->Position() - row.thing).Length(), 0.4f);
    }
    Run(4);
    EXPECT_FALSE(UIManager::Instance().GetOpenedWindowByPath(UINameConst::UICommonNormalBox));
    CommonRewardManager::Instance().ShowNormalBoxReward({}, {}, TipDirection::Top);
    EXPECT_FALSE(UIManager::Instance().GetOpenedWindowByPath(UINameConst::UICommonNormalBox)) << "it is empty";
}

}
