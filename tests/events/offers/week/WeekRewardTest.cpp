#include <map>
#include <string>

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "events/kit/EventTrial.h"
#include "events/offers/week/WeekRewardModel.h"
#include "game/economy/UserData.h"
#include "game/orders/model/BaseOrderManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "protocol/activity.pb.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

class WeekRewardTest : public GameTest {
protected:
    static constexpr int WeekRow = 6800, RenewalRow = 6801;
    static constexpr int Hour = 3600, Day = 24 * Hour;
    static constexpr int GemsOfWeek = 305;

    // The clock stands at 10:00 UTC.
    void Begin(const std::string& sheets = {}) {
        GoToBoard();
        Play("option frame-rate 10", "option cell 33=100004", "option level 11", "option gems 0");
        EventTrials::Schedule(Week(), {.end = 30 * Day, .config = sheets});
    }

    // Day n holds n gems.
    static std::string OwnSheets(int days = 7) {
        std::string rows;
        for (int day = 1; day <= days; ++day)
            rows += std::string(day > 1 ? "," : "") + R"({"GroupId":1,"RewardId":[101],"Id":)" + std::to_string(day) +
                    R"(,"RewardNum":[)" + std::to_string(day) + "]}";
        return R"({"weekrewardconfig":[{"Id":1,"OpenTime":30,"ShopId":6800,"DiscountShopId":6801,"Coefficient":2,
                   "GroupId":1}],"weekrewardordergroup":[],"weekrewardorderconfig":[],"weekrewardrewardconfig":[)" +
               rows + "]}";
    }

    static std::string SheetsOfGroup(char group) {
        std::string text = OwnSheets();
        for (size_t at = 0; (at = text.find(R"("GroupId":1)", at)) != std::string::npos;) text[at += 10] = group;
        for (size_t at = 0; (at = text.find(R"("Id":)", at)) != std::string::npos;) text.insert(at += 5, 1, group);
        return text;
    }

    static WeekRewardModel& Week() { return WeekRewardModel::Instance(); }
    static void Buy(int shopId) { Week().Deliver(*Config::GlobalConfigManager::GetTableShopByID(shopId)); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
    static void ClaimAll() {
        for (const WeekRewardModel::Day* day : Week().GetSignDayRewards()) Week().ClaimDay(*day);
    }
    static OrderPtr Order() {
        OrderList open = BaseOrderManager::Instance().GetOrdersByType(OrderType::WeekReward);
        return open.empty() ? nullptr : open.front();
    }
    void Pass(int seconds) { Play(Format("clock +{0}", seconds)); }
};

TEST_F(WeekRewardTest, DaysTurnAtUtcMidnightAndEachIsPaidOnceInItsTurn) {
    Begin();
    ClaimAll();
    EXPECT_EQ(Gems(), 0) << "nothing is bought";
    Pass(13 * Hour + 1800);
    Buy(WeekRow);
    EXPECT_TRUE(Week().CanShowRedPoint());
    ClaimAll();
    ClaimAll();
    EXPECT_EQ(Gems(), 50);
    EXPECT_FALSE(Week().CanShowRedPoint());

    Pass(2400);
    EXPECT_EQ(Week().GetCurrentSignDay(), 2);
    Pass(6 * Day);
    EXPECT_EQ(Week().GetCurrentSignDay(), 7) << "the eighth date still pays what is left";
    ClaimAll();
    EXPECT_EQ(Gems(), GemsOfWeek);
    EXPECT_EQ(Week().GetCurrentSignDay(), WeekRewardModel::NoWeek);
}

TEST_F(WeekRewardTest, ARenewalBeginsTomorrowUnlessTodayIsTheEighthDate) {
    Begin();
    for (auto [hoursIntoLastDay, signDay] : {std::pair{1, WeekRewardModel::NotBegun}, std::pair{20, 1}}) {
        Week().DebugResetData();
        Buy(WeekRow);
        const int64_t end = Week().Storage().joinEndTime;
        Pass(6 * Day - 60);
        EXPECT_FALSE(Week().IsShowReBuyBtn());
        Pass(60 + hoursIntoLastDay * Hour);
        EXPECT_TRUE(Week().IsShowReBuyBtn());
        EXPECT_EQ(Week().GetActivityLeftTimeString(), "Renew");
        ClaimAll();
        Buy(RenewalRow);
        EXPECT_EQ(Week().GetCurrentSignDay(), signDay);
        EXPECT_EQ(Week().Storage().joinEndTime, end + 7 * WeekRewardModel::dayTime);
        Pass(Day);
        EXPECT_TRUE(Week().CanShowRedPoint());
        Play("option gems 0");
    }
}

TEST_F(WeekRewardTest, TwoPaymentsBringFourteenDaysOfRewards) {
    Begin();
    Buy(WeekRow);
    ClaimAll();
    Buy(WeekRow);
    Pass(6 * Day);
    ClaimAll();
    EXPECT_EQ(Gems(), 2 * GemsOfWeek);
}

TEST_F(WeekRewardTest, APaidWeekKeepsItsSheetsThroughARestartAndANewRun) {
    Begin(OwnSheets());
    Buy(WeekRow);
    EXPECT_GT(Week().GetJoinLeftTime(), 29 * WeekRewardModel::dayTime);
    RestartGame();
    ASSERT_FALSE(Week().IsRunning());
    EXPECT_TRUE(Week().CanShowEntrance());
    ClaimAll();
    EXPECT_EQ(Gems(), 1);

    Pass(2 * Day);
    EventTrials::Schedule(Week(), {.id = "next", .end = 40 * Day});
    ClaimAll();
    EXPECT_EQ(Gems(), 1 + 2 + 3);
    EXPECT_FALSE(Week().IsShowBuyBtn());

    Pass(29 * Day);
    Run(1.1);
    EXPECT_TRUE(Week().IsShowBuyBtn());
    EXPECT_EQ(Week().GetCoefficient(), 1.25f) << "the new run's sheets take over";
}

TEST_F(WeekRewardTest, AWeekThatIsLongOverComesWithAllElseThatIsOwed) {
    Begin();
    Buy(WeekRow);
    Pass(20 * Day);
    Play("until window Home/UIPopupActivityUnCollectReward", "expect texts has \"last time\"");
    EXPECT_EQ(Gems(), GemsOfWeek);
}

TEST_F(WeekRewardTest, AWeekWithoutMostOfItsDaysIsRefused) {
    Begin(OwnSheets(3));
    EXPECT_EQ(Week().GetCoefficient(), 1.25f);
}

TEST_F(WeekRewardTest, APaidWeekGoesOnWhenAnotherTextHasLostItsGroup) {
    Begin(OwnSheets());
    Buy(WeekRow);
    const std::string ofOthers = SheetsOfGroup('5');
    const std::string ofNobody = R"({"weekrewardconfig":[],"weekrewardrewardconfig":[],"weekrewardordergroup":[],
                                     "weekrewardorderconfig":[{"Id":1}]})";
    for (int start = 1; const std::string& text : {ofOthers, ofNobody, ofNobody}) {
        Pass(Day);
        if (start == 3) RestartGame();
        EventTrials::Schedule(Week(), {.start = -2 * start++ * Day, .end = 30 * Day, .config = text});
        ClaimAll();
    }
    EXPECT_EQ(Gems(), 1 + 2 + 3 + 4);
    Buy(WeekRow);
    ClaimAll();
    EXPECT_EQ(Gems(), 1 + 2 + 3 + 4 + 5 + 6 + 7 + 1) << "the rest of the first week, and a day of the next";
}

// The first week of the new sheets is meant for others.
TEST_F(WeekRewardTest, ARenewalFollowsThePlayersGroupWhenAnotherTextHasLostTheOldOne) {
    const std::string others = SheetsOfGroup('5');
    std::string after = OwnSheets();
    for (const char* sheet : {"weekrewardconfig", "weekrewardrewardconfig"}) {
        const size_t from = others.find('[', others.find(sheet)) + 1, to = others.find("}]", from) + 1;
        after.insert(after.find('[', after.find(sheet)) + 1, others.substr(from, to - from) + ",");
    }
    Begin(SheetsOfGroup('7'));
    Buy(WeekRow);
    Pass(Day);
    EventTrials::Schedule(Week(), {.id = "next", .end = 30 * Day, .config = after});
    EXPECT_EQ(Week().Storage().groupId, 7);
    Buy(RenewalRow);
    EXPECT_EQ(Week().Storage().groupId, 1);
}

TEST_F(WeekRewardTest, OrdersComeInAChainThenRestAndLeaveWithTheWeek) {
    Begin();
    EXPECT_FALSE(Order());
    Buy(WeekRow);
    for (const char* id : {"680011", "680012", "680013"}) {
        ASSERT_TRUE(Order());
        EXPECT_EQ(Order()->orgId, id);
        EXPECT_TRUE(BaseOrderManager::MayBeServed(*Order()));
        if (Order()->orgId == "680013") Play("option level 16");
        BaseOrderManager::Instance().Serve(Order(), {.checkHave = false});
    }
    ASSERT_TRUE(Order());
    EXPECT_EQ(Order()->orgId, "680021") << "the next chain goes by the new level";
    EXPECT_FALSE(BaseOrderManager::MayBeServed(*Order()));

    BaseOrderManager::AnnounceOrders({Order()});
    Play("run 1", "option allow-orders", "run 1");
    const Node* badge = nullptr;
    for (const Node* card : Find(UINameConst::MergeMain, "Root/TaskList/Viewport/Content").Children())
        if (const Node* found = card->Find("Root/WeekreWard"); found && found->IsActive()) badge = found;
    ASSERT_TRUE(badge);
    EXPECT_TRUE(badge->Find("WeekreWardGroup/Countdown")->IsActive());
    EXPECT_FALSE(badge->Parent()->Find("RewardList")->IsActive());
    EXPECT_FALSE(badge->Parent()->Find("TimeGroup")->IsActive());
    EXPECT_FALSE(badge->Parent()->Find("Button")->IsActive()) << "a resting card is not ready, whatever is at hand";

    Pass(6 * Hour);
    Run(1.1);
    EXPECT_TRUE(BaseOrderManager::MayBeServed(*Order()));
    EXPECT_FALSE(badge->Find("WeekreWardGroup/Countdown")->IsActive());
    EXPECT_TRUE(badge->Parent()->Find("RewardList")->IsActive());
    EXPECT_TRUE(badge->Parent()->Find("TimeGroup")->IsActive()) << "the badges of other events leave room for it";
    EXPECT_TRUE(badge->Parent()->Find("Button/Root")->IsActive());

    Pass(7 * Day);
    Run(1.1);
    EXPECT_FALSE(Order());
}

TEST_F(WeekRewardTest, ItPopsUpOnceADayAlsoAfterTheEventForAsLongAsTheWeekLasts) {
    Begin();
    auto popsUp = [] {
        if (!Week().CanShowMainPanel()) return false;
        UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupWeekRewardMain)->CloseNow();
        return true;
    };
    EXPECT_TRUE(popsUp());
    EXPECT_FALSE(popsUp());
    Buy(WeekRow);
    EXPECT_TRUE(popsUp()) << "the payment has come late, and the first loaf waits";
    EXPECT_FALSE(popsUp());
    Week().DebugSetWeekRewardEnd();
    Pass(Day);
    EXPECT_TRUE(popsUp());
    Pass(7 * Day);
    EXPECT_FALSE(popsUp());
}

TEST_F(WeekRewardTest, TheWindowPaysAllMissedDaysAsOneSumAndTicksThemAfterwards) {
    Begin();
    Buy(WeekRow);
    Pass(6 * Day);
    Week().OpenMainPopup();
    EXPECT_EQ(Gems(), GemsOfWeek);
    const Node& tick = *Find(UINameConst::UIPopupWeekRewardMain, "Root/Middle/Main/Day7Button").Find("FinishGroup");
    Play("until node Home/UIPopupReward Root/getRward", "run 1");
    EXPECT_FALSE(tick.IsActive());
    Play("tap Home/UIPopupReward Root/getRward", "run 4");
    EXPECT_TRUE(tick.IsActive());
    EXPECT_EQ(Gems(), GemsOfWeek);
}

TEST_F(WeekRewardTest, TheEndPaysTheDaysThatNobodyHasCollected) {
    Begin();
    for (const char* next : {"the same", "another"}) {
        Play("option gems 0");
        Buy(WeekRow);
        ClaimAll();
        EXPECT_EQ(Gems(), 50);
        if (next == std::string("another")) EventTrials::Schedule(Week(), {.id = next, .end = 30 * Day});
        Pass(7 * Day);
        Run(1.1);
        EXPECT_EQ(Gems(), GemsOfWeek) << next;
        EXPECT_TRUE(Week().IsShowBuyBtn());
    }
    Play("option gems 0");
    Buy(WeekRow);
    RestartGame();
    Pass(20 * Day);
    ActivityManager::Instance().ParseActivityServerData({});  // it does not list the event any more
    EXPECT_EQ(Gems(), GemsOfWeek);
    Run(1.1);
    EXPECT_EQ(Gems(), GemsOfWeek);
}

TEST_F(WeekRewardTest, AnOpenWindowFollowsTheDaysAndTheEndOfTheWeek) {
    Begin(OwnSheets());
    auto shows = [](const char* path) {
        return Find(UINameConst::UIPopupWeekRewardMain, "Root").Find(path)->IsActive();
    };
    auto collect = [this] {
        Play("until node Home/UIPopupReward Root/getRward", "run 1", "tap Home/UIPopupReward Root/getRward", "run 4");
    };
    std::map<Protocol::GameEventType, int> reports;
    const Object listener;
    GameBIManager::Instance().gameEventSent.Add(
        {&listener, [&](Protocol::GameEventType type, const std::string&, const std::string&) { ++reports[type]; }});
    Buy(WeekRow);
    Run(0.2);
    Week().OpenMainPopup();
    collect();
    EXPECT_EQ(reports[Protocol::GAME_EVENT_WEEKREWARD_SUCESS], 1);
    EXPECT_EQ(reports[Protocol::GAME_EVENT_WEEKREWARD_SIGNIN], 7 + 1) << "each cell, and the claimed one again";

    Pass(Day);
    collect();
    EXPECT_EQ(Gems(), 1 + 2);
    EXPECT_TRUE(shows("Bought"));

    Pass(8 * Day);
    collect();
    EXPECT_EQ(Gems(), 28);
    EXPECT_TRUE(shows("LastLoaf") && shows("Middle/Main/Day7Button/FinishGroup"));

    EventTrials::Schedule(Week(), {.id = "next", .end = 40 * Day});
    Pass(21 * Day);
    Run(1.1);
    EXPECT_TRUE(shows("Buy"));
    EXPECT_FALSE(shows("LastLoaf") || shows("Middle/Main/Day1Button/FinishGroup"));
}

}
