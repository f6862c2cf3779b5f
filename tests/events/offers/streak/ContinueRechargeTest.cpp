#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/offers/OfferAnalytics.h"
#include "events/offers/streak/ContinueRechargeModel.h"
#include "game/economy/UserData.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class ContinueRechargeTest : public GameTest {
protected:
    static constexpr int Hour = 3600, Day = 24 * Hour, FirstDay = 6901, SecondDay = 6902, All = 6900;
    static constexpr int Free = 1, Paid = 2;
    static constexpr auto Main = UINameConst::UIThreeDayStreakDeal, BuyAll = UINameConst::UIThreeDayStreakDealBuyAll;

    // The packs give 1, 10 and 100 gems. The group lists them backwards, which must not count.
    static std::string Sheets(int firstType = Paid) {
        return R"({"continuerechargelist": [{"Id": 1, "UserGroup": 1, "ListData": [3, 2, 1], "BuyAll": 9}],
            "continuerechargeresource": [
                {"Id": 1, "RewardId": [101], "RewardNum": [1], "ConsumeAmount": 6901, "ConsumeType": )" +
               std::to_string(firstType) + R"(},
                {"Id": 2, "RewardId": [101], "RewardNum": [10], "ConsumeType": 2, "ConsumeAmount": 6902},
                {"Id": 3, "RewardId": [101], "RewardNum": [100], "ConsumeType": 1}],
            "continuerechargebuyall": [{"Id": 9, "RewardId": [101, 102, 101, 201, 30101, 30201],
                                        "RewardNum": [1000, 5, 7, 5, 1, 1], "Discount": 80, "ConsumeAmount": 6900}]})";
    }
    void Begin(const std::string& sheets = Sheets()) {
        StartGame();
        EventTrials::RaiseLevelFor(Model());
        EventTrials::Schedule(Model(), {.end = 5 * Day, .config = sheets});
        gemsBefore = UserData::Instance().GetRes(UserData::Diamond);
    }
    static ContinueRechargeModel& Model() { return ContinueRechargeModel::Instance(); }
    int GemsGained() const { return UserData::Instance().GetRes(UserData::Diamond) - gemsBefore; }
    static void Pay(int shopId) { Model().Deliver(*StoreModel::GetShopConfigById(shopId)); }
    // Asks twice, as a tray does.
    static ResourceState StateOf(int index) {
        const auto& pack = *Model().GetContinueRechargeResources().at(static_cast<size_t>(index));
        Model().GetState(pack, index);
        return Model().GetState(pack, index).state;
    }
    void Wait(int seconds) { Play(Format("clock +{0}", seconds)); }

    int gemsBefore = 0;
};

TEST_F(ContinueRechargeTest, APaidPackWaitsForMidnightAndAFreeOneOnlyForItsTurn) {
    Begin();
    OfferAnalytics analytics;
    EXPECT_EQ(StateOf(0), ResourceState::Open);
    Model().ContinueRechargeGetReward(2);
    Pay(FirstDay);
    EXPECT_EQ(GemsGained(), 1);
    EXPECT_EQ(StateOf(0), ResourceState::Finish);

    Wait(14 * Hour - 60);  // to 23:59
    EXPECT_EQ(StateOf(1), ResourceState::Lock);
    EXPECT_FALSE(Model().CanShowNewUnLock());
    Wait(60);
    EXPECT_TRUE(Model().CanShowNewUnLock());
    EXPECT_FALSE(Model().CanShowNewUnLock()) << "the window has recorded the unlock";
    EXPECT_EQ(StateOf(2), ResourceState::Lock);

    Pay(SecondDay);
    EXPECT_EQ(StateOf(2), ResourceState::Open);
    Model().ContinueRechargeGetReward(2);
    Model().ContinueRechargeGetReward(2);
    Model().ContinueRechargeGetReward(3);
    EXPECT_EQ(GemsGained(), 111);
    EXPECT_EQ(analytics.Of(Protocol::GAME_EVENT_CONTINUOUS_SALE_BUY), "1|0.99 2|1.99");
    EXPECT_FALSE(Model().IsOnOffer());
    Wait(5 * Day);
    EXPECT_FALSE(Model().CanShowBuyAll());
}

TEST_F(ContinueRechargeTest, ATextWithAPaidPackThatCannotBeSoldIsRefused) {
    std::string sheets = Sheets();
    sheets.replace(sheets.find("6902"), 4, "1");
    StartGame();
    EXPECT_FALSE(LoadSheets<Config::ContinueRechargeConfigManager>(sheets));
}

TEST_F(ContinueRechargeTest, TheDayIsThatOfTheDeviceAlsoWhenTheClocksChange) {
    Begin(Sheets(Free));
    constexpr int64_t midnightBeforeSummerTime = 1'774'738'800'000;  // 29 March 2026 in Berlin, a day of 23 hours
    Clock::UseManual(midnightBeforeSummerTime, "Europe/Berlin");
    EventTrials::Schedule(Model(), {.id = "spring", .config = Sheets(Free)});
    Model().ContinueRechargeGetReward(0);
    EXPECT_EQ(Model().GetCurIndexLeftTimeString(), "23:00:00");
    Clock::Shift(23 * Hour * 1000 - 1);
    EXPECT_EQ(StateOf(1), ResourceState::Lock);
    Clock::Shift(1);
    EXPECT_EQ(StateOf(1), ResourceState::Open);
}

TEST_F(ContinueRechargeTest, AClockThatRanAheadDelaysThePackNoLongerThanToTheNextMidnight) {
    Begin();
    Clock::Shift(3 * Day * 1000);
    Pay(FirstDay);
    Clock::Shift(-3 * Day * 1000);
    EXPECT_EQ(StateOf(1), ResourceState::Lock);
    Clock::Shift(Clock::NextLocalMidnight(Clock::DeviceMs()) - Clock::DeviceMs());
    EXPECT_EQ(StateOf(1), ResourceState::Open);
}

TEST_F(ContinueRechargeTest, ARepeatedOrLatePaymentBringsItsOwnPackAndSkipsNoDay) {
    Begin();
    Pay(FirstDay);
    Pay(FirstDay);
    EXPECT_EQ(GemsGained(), 2);
    EXPECT_EQ(StateOf(1), ResourceState::Lock);

    Wait(6 * Day);
    Pay(SecondDay);
    Model().ContinueRechargeGetReward(2);
    EXPECT_EQ(GemsGained(), 112) << "after the end the free pack comes along, once";
}

TEST_F(ContinueRechargeTest, APackOfAnUnknownKindCannotBeTaken) {
    Begin(Sheets(3));
    Model().ContinueRechargeGetReward(0);
    EXPECT_EQ(Model().GetCurIndex(), 0);
    EXPECT_EQ(GemsGained(), 0);
}

TEST_F(ContinueRechargeTest, ThePackForAllComesOnceAndOutlivesTheSheetsAndTheListingOfTheNextRun) {
    Begin();
    EXPECT_FALSE(Model().CanShowBuyAll());
    Wait(6 * Day);
    EventTrials::Schedule(Model(), {.id = "next", .start = 20 * Day, .end = 25 * Day});
    EXPECT_TRUE(Model().CanShowBuyAll());
    Run(0.5);
    EXPECT_EQ(Find(BuyAll, "Root/MiddleGroup/Item2/TagGroup/Text").Get<Text>()->GetText(), "+80%");
    Find(BuyAll, "Root/MiddleGroup/Item2/Rewards/Item3");
    Find(BuyAll, "Root/MiddleGroup/Item1/Rewards/Item2");

    OfferAnalytics analytics;
    Pay(All);
    EXPECT_EQ(analytics.Of(Protocol::GAME_EVENT_CONTINUOUS_SALE_BUY), "4|2.99");
    Run(0.5);
    EXPECT_EQ(GemsGained(), 1000) << "a reward that is listed twice keeps its first count";
    EXPECT_FALSE(IsOpen(BuyAll));
    EXPECT_FALSE(Model().CanShowBuyAll());

    Wait(20 * Day + 1);
    Model().UpdateActivityState();
    EXPECT_TRUE(Model().IsOnOffer());
    EXPECT_FALSE(Model().Storage().isShowAllBuy);
}

TEST_F(ContinueRechargeTest, ThePackForAllFollowsAnotherTextOfItsRun) {
    Begin();
    std::string sheets = Sheets();
    sheets.replace(sheets.find("[1000, 5, 7"), 5, "[2000");
    sheets.replace(sheets.find(R"("ListData": [3, 2, 1])"), 21, R"("ListData": [2, 1])");
    Run(0.1);
    EventTrials::Schedule(Model(), {.end = 5 * Day, .config = sheets});
    EXPECT_EQ(Model().BuyAllDeal().goods.front().count, 2000);

    Pay(FirstDay);
    Wait(Day);
    Pay(SecondDay);
    Wait(5 * Day);
    EXPECT_FALSE(Model().CanShowBuyAll()) << "the run has only two packs now";
}

TEST_F(ContinueRechargeTest, ATextWithoutAPackForAllTakesItBack) {
    Begin();
    std::string sheets = Sheets();
    sheets.replace(sheets.find(R"("BuyAll": 9)"), 11, R"("BuyAll": 0)");
    Run(0.1);
    EventTrials::Schedule(Model(), {.end = 5 * Day, .config = sheets});
    Wait(6 * Day);
    EXPECT_FALSE(Model().CanShowBuyAll());
}

TEST_F(ContinueRechargeTest, TheSheetsOfTheNextRunOweNothingToWhoeverBoughtInTheLast) {
    Begin();
    Pay(FirstDay);
    Wait(6 * Day);
    std::string freeFromTheSecond = Sheets();
    const std::string second = R"("ConsumeType": 2, "ConsumeAmount": 6902)";
    freeFromTheSecond.replace(freeFromTheSecond.find(second), second.size(), R"("ConsumeType": 1)");
    EventTrials::Schedule(Model(), {.id = "next", .start = 20 * Day, .end = 25 * Day, .config = freeFromTheSecond});
    Model().UpdateActivityState();
    Run(2);
    EXPECT_EQ(GemsGained(), 1);
    EXPECT_TRUE(Model().CanShowBuyAll());
}

TEST_F(ContinueRechargeTest, ThePackForAllComesAgainAtTheEndOfAProlongedRun) {
    Begin();
    Wait(6 * Day);
    EXPECT_TRUE(Model().CanShowBuyAll());
    UIManager::Instance().CloseWindow(BuyAll, CloseMode::Destroy);
    EventTrials::Schedule(Model(), {.end = 5 * Day, .config = Sheets()});
    Run(1.1);
    EXPECT_TRUE(Model().IsOnOffer());
    EXPECT_FALSE(Model().CanShowBuyAll());
    Wait(6 * Day);
    EXPECT_TRUE(Model().CanShowBuyAll());
}

TEST_F(ContinueRechargeTest, WhoeverHasPaidTwiceGetsTheFreePackAtTheEndAndNoOtherOffer) {
    Begin();
    Pay(FirstDay);
    Wait(Day);
    Pay(SecondDay);
    EXPECT_EQ(GemsGained(), 11);
    Wait(5 * Day);
    EXPECT_FALSE(Model().CanShowBuyAll()) << "the pop-up queue may ask before the event has noticed its end";
    Run(2);
    EXPECT_EQ(GemsGained(), 111);
    EXPECT_FALSE(Model().CanShowBuyAll());
}

TEST_F(ContinueRechargeTest, TheTraysExplainTheirLocksAndTheBarFollows) {
    Begin(Sheets(Free));
    EXPECT_TRUE(Model().CanShowEnterGame());
    EXPECT_FALSE(Model().CanShowEnterGame());
    Run(0.5);
    Tap(Main, "Root/MiddleGroup/Item1/Button/Button");
    Run(2.5);
    Tap(UINameConst::UIPopupReward, "Root/getRward");
    Play("until idle");
    EXPECT_FLOAT_EQ(Find(Main, "Root/MiddleGroup/Slider").Get<Slider>()->Value(), 0.4f);

    auto tipOf = [&](const std::string& tray) {
        Tap(Main, tray + "/Button/ButtonLock");
        return Find(Main, tray + "/Tip/Text").Get<Text>()->GetText();
    };
    EXPECT_TRUE(tipOf("Root/MiddleGroup/Item2").starts_with("Breakfast is served in 13:59"));
    Model().SetTempEndTime(Hour);
    Run(1.1);
    EXPECT_EQ(tipOf("Root/MiddleGroup/Item2"), "The kitchen closes before the next breakfast.");
    EXPECT_EQ(tipOf("Root/MiddleGroup/Item3"), "Take the one before it first.");
}

}
