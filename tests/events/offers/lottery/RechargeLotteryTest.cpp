#include <map>
#include <string>
#include <vector>

#include "GameTest.h"
#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "events/kit/EventTrial.h"
#include "events/offers/lottery/LotteryWalk.h"
#include "events/offers/lottery/RechargeLotteryModel.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/analytics/GameBIManager.h"
#include "ui/popups/OfferTurns.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

class RechargeLotteryTest : public GameTest {
protected:
    static constexpr int PaidRow = 8201;

    struct Rules {
        bool cycles = false;
        std::string candidates = "1,2,3,4,5,6,7,8,9,10,11,12", weights = "1,1,1,1,1,1,1,1,1,1,1,1";
        int slots = 12;
        std::string wheels = "1,1";
    };

    // The group has two wheels with the same rows. Each slot holds ten gems, and only the first spin is free.
    static std::string SheetsOf(const Rules& rules) {
        std::string slots, spins;
        for (int i = 1; i <= rules.slots; ++i) {
            const std::string head = std::string(i > 1 ? "," : "") + R"({"GroupId":1,"Id":)" + std::to_string(i);
            slots += head + R"(,"RewardId":[101],"RewardNum":[10],"Order":)" + std::to_string(i) + "}";
            spins += head + R"(,"RechargeId":8201,"RechargeType":)" + (i > 1 ? "1" : "0") + R"(,"RewardId":[)" +
                     rules.candidates + R"(],"Weight":[)" + rules.weights + "]}";
        }
        return std::string(R"({"rechargelotteryglobal":[{"Id":1,"OpenCycle":)") + (rules.cycles ? "true" : "false") +
               R"(}],"rechargelotterygroup":[{"Id":1,"GroupId":1,"RewardGroupId":[)" + rules.wheels +
               R"(],"RechargeGroupId":[)" + rules.wheels + R"(]}],"rechargelotteryreward":[)" + slots +
               R"(],"rechargelotteryrecharge":[)" + spins + "]}";
    }

    void Begin(const std::string& sheets) {
        GoToBoard();
        Play("option frame-rate 10", "option level 16", "option gems 0");
        EventTrials::Schedule(Dip(), {.config = sheets});
    }

    static RechargeLotteryModel& Dip() { return RechargeLotteryModel::Instance(); }
    static void Buy(int shopId = PaidRow) { Dip().Deliver(*Config::GlobalConfigManager::GetTableShopByID(shopId)); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
    static bool Spin() {
        const RechargeLotteryModel::Slot* slot = Dip().GetCurRechargeRewardIndex();
        return slot && Dip().CompleteSpin(*slot);
    }
    static void WinWheel() {
        for (int i = 0; i < 12; ++i) {
            if (i > 0) {
                ASSERT_FALSE(Spin()) << "spin " << i << " is not paid for";
                Buy(Dip().CurRechargeConfig()->RechargeId);
            }
            ASSERT_TRUE(Spin()) << "spin " << i;
        }
    }
};

TEST_F(RechargeLotteryTest, TheBuiltInWheelGivesEachPrizeOnceAndEnds) {
    Begin(SheetsOf({.slots = 5}));  // is refused
    WinWheel();
    EXPECT_EQ(Gems(), 1695);
    EXPECT_TRUE(Dip().GetAvailableRewardList().empty());
    EXPECT_FALSE(Dip().ShowEntrance());
    EXPECT_FALSE(Dip().CanShow());
}

TEST_F(RechargeLotteryTest, WheelsThatCycleFollowEachOtherAndWrap) {
    Begin(SheetsOf({.cycles = true}));
    for (int wheel : {1, 0}) {
        WinWheel();
        EXPECT_EQ(Dip().Storage().curGroupIndex, wheel);
        EXPECT_EQ(Dip().GetAvailableRewardList().size(), 12u);
        EXPECT_TRUE(Dip().ShowRedPoint());
    }
    EXPECT_EQ(Dip().Storage().totalSpinCount, 24);
}

TEST_F(RechargeLotteryTest, ATextThatLetsTheWheelsCycleGoesOnAfterTheLastPrize) {
    Begin(SheetsOf({}));
    WinWheel();
    EXPECT_FALSE(Dip().ShowEntrance());
    EventTrials::Schedule(Dip(), {.end = 7200, .config = SheetsOf({.cycles = true})});
    EXPECT_TRUE(Dip().ShowEntrance());
    EXPECT_TRUE(Spin());
}

TEST_F(RechargeLotteryTest, AWheelThatAnotherTextLacksGivesWayToTheLastOne) {
    Begin(SheetsOf({.cycles = true}));
    WinWheel();
    ASSERT_TRUE(Spin());
    Buy();
    const int before = Gems();
    EventTrials::Schedule(Dip(), {.end = 7200, .config = SheetsOf({.cycles = true, .wheels = "1"})});
    EXPECT_TRUE(Dip().ShowEntrance());
    EXPECT_TRUE(Spin());
    EXPECT_EQ(Gems(), before + 10) << "the spin is paid for";
}

TEST_F(RechargeLotteryTest, TheDrawGoesByWeightAmongWhatIsLeft) {
    Begin(SheetsOf({.candidates = "1,2,3", .weights = "0,1,3"}));
    std::map<int, int> drawn;
    for (int i = 0; i < 1000; ++i) ++drawn[Dip().GetCurRechargeRewardIndex()->Order];
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_NEAR(drawn[3], 750, 60);

    ASSERT_TRUE(Dip().CompleteSpin(*Dip().RewardConfigs()[2]));
    Buy();
    EXPECT_FALSE(Dip().CompleteSpin(*Dip().RewardConfigs()[2])) << "it is won already";
    for (int i = 0; i < 20; ++i) EXPECT_EQ(Dip().GetCurRechargeRewardIndex()->Order, 2);
    ASSERT_TRUE(Spin());
    EXPECT_EQ(Dip().GetCurRechargeRewardIndex(), nullptr);
}

TEST_F(RechargeLotteryTest, EveryPaymentBringsOnePrize) {
    Begin(SheetsOf({}));
    Buy();
    EXPECT_EQ(Gems(), 10) << "the free spin is in its way, so it is paid beside the wheel";
    ASSERT_TRUE(Spin());

    Buy();
    EventTrials::Schedule(Dip(), {.id = "next", .config = SheetsOf({})});
    EXPECT_EQ(Gems(), 30) << "the new run settles the unused spin";
    ASSERT_TRUE(Spin());

    Play("clock +200000");
    Buy();
    ActivityManager::Instance().UpdateActivityState();
    EXPECT_EQ(Gems(), 50) << "verified after the end";
}

TEST_F(RechargeLotteryTest, ANewRunPaysTheSpinThatItInterrupts) {
    std::string free = SheetsOf({});
    for (size_t at; (at = free.find(R"("RechargeType":1)")) != free.npos;) free[at + 15] = '0';
    Begin(SheetsOf({}));
    ASSERT_TRUE(Spin());
    Dip().TryOpenMain();
    Run(1);
    Buy();
    Run(2);
    EventTrials::Schedule(Dip(), {.id = "next", .config = free});
    EXPECT_EQ(Gems(), 20);

    EventTrials::Schedule(Dip(), {.id = "third", .config = SheetsOf({})});
    Run(1);
    ASSERT_TRUE(Spin());
    Buy();
    Dip().SetTempEndTime(0);
    Run(2);
    EXPECT_EQ(Gems(), 30) << "the window is still open for it";
    EventTrials::Schedule(Dip(), {.id = "fourth", .config = free});
    EXPECT_EQ(Gems(), 40);
}

TEST_F(RechargeLotteryTest, AnUnusedFreeSpinLapses) {
    Begin(SheetsOf({}));
    Play("clock +200000");
    ActivityManager::Instance().UpdateActivityState();
    EXPECT_EQ(Gems(), 0);
}

TEST_F(RechargeLotteryTest, AWindowThatASpinKeepsOpenCountsDownTheNextRun) {
    Begin(SheetsOf({}));
    Dip().TryOpenMain();
    Play("clock +200000", "run 2");
    EventTrials::Schedule(Dip(), {.id = "next", .end = 7200, .config = SheetsOf({})});
    Run(1.1);
    const Node& time = *Find(UINameConst::UIRechargeLotteryMain, "Root/TimeGroup").Find("TimeText");
    EXPECT_TRUE(time.Get<Text>()->GetText().starts_with("01:59:")) << time.Get<Text>()->GetText();
}

TEST_F(RechargeLotteryTest, ItPopsUpForEveryUnlockedSpinAndOtherwiseOnceADay) {
    Begin(SheetsOf({}));
    auto popsUp = [] {
        if (!Dip().CanShow()) return false;
        UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIRechargeLotteryMain)->CloseNow();
        return true;
    };
    EXPECT_TRUE(popsUp() && popsUp());
    Spin();
    EXPECT_FALSE(popsUp()) << "the player has seen it today";
    Play("clock +86400");
    EXPECT_TRUE(popsUp());
    EXPECT_FALSE(popsUp());
    Buy();
    EXPECT_TRUE(popsUp());
    Dip().Storage().adGroup = 0;
    EXPECT_FALSE(popsUp()) << "the player's segment has no lottery";
}

TEST_F(RechargeLotteryTest, APaidSpinWaitsForNoTurnOfOtherOffers) {
    Begin(SheetsOf({}));
    Spin();
    Play("run 2.5", "back", "until idle");
    EventEnum::MergeItem.Raise();  // or the queue would end after a few windows
    Buy();
    OfferTurns::Note("another");
    Play("option level-popups on", "tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn",
         "until window Prefabs/Home/UIPopupBindEmail", "run 0.7", "back", "until window Home/UIPopupRateUs", "run 0.7",
         "back", "until window Activity/RechargeLottery/UIRechargeLottery");
}

TEST_F(RechargeLotteryTest, QuittingDuringASpinKeepsItAndItsDraw) {
    Begin(SheetsOf({}));
    Dip().TryOpenMain();
    Run(1);
    Tap(UINameConst::UIRechargeLotteryMain, "Root/BuyButton");
    Run(3);
    const int drawn = Dip().DrawUnlockedSpin()->Order;
    RestartGame();
    EventTrials::Schedule(Dip(), {.config = SheetsOf({})});
    EXPECT_EQ(Gems(), 0);
    for (int i = 0; i < 10; ++i) EXPECT_EQ(Dip().DrawUnlockedSpin()->Order, drawn);

    GoToBoard();
    Play("option frame-rate 10");
    Dip().TryOpenMain();
    Run(1);
    Tap(UINameConst::UIRechargeLotteryMain, "Root/BuyButton");
    Play("until gems = 10");
    EXPECT_EQ(Dip().Storage().curGetRewardIndex.Copy(), std::vector{drawn});
    EXPECT_EQ(Dip().DrawUnlockedSpin(), nullptr);
}

TEST_F(RechargeLotteryTest, EachSpinIsReportedWithItsNumberAndWhetherItWasPaid) {
    Begin(SheetsOf({}));
    std::vector<std::string> reports;
    const Object listener;
    GameBIManager::Instance().gameEventSent.Add(
        {&listener, [&](Protocol::GameEventType type, const std::string& number, const std::string& paid) {
             if (type == Protocol::GAME_EVENT_DRAW_DRAW) reports.push_back(number + " " + paid);
         }});
    Spin();
    Buy();
    Spin();
    EXPECT_EQ(reports, (std::vector<std::string>{"1 0", "2 1"}));
}

TEST(LotteryWalkTest, TheLightSpeedsUpAndSlowsDownInItsLastLap) {
    const LotteryWalk full{.slotsLeft = 12, .drawnPosition = 0}, last{.slotsLeft = 1, .drawnPosition = 0};
    float seconds = 0;
    for (int step = 0; step < full.TotalStep(); ++step) seconds += full.SecondsAfter(step);
    EXPECT_EQ(full.TotalStep(), 72);
    EXPECT_NEAR(seconds, 6.825f, 0.001f);
    EXPECT_EQ(last.TotalStep(), 6);
    EXPECT_FLOAT_EQ(last.SecondsAfter(5), 0.05f);
}

}
