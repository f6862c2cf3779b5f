#include <gmock/gmock.h>

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "events/kit/EventTrial.h"
#include "events/offers/progress/GiftBagProgressEntries.h"
#include "events/offers/progress/GiftBagProgressModel.h"
#include "events/offers/progress/GiftBagProgressUtils.h"
#include "game/economy/FlashSale.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/merge/screen/TakeOffer.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Button.h"
#include "protocol/activity.pb.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct TaskRow {
    int counted, target, count, limit = 0;
};

class GrowingGiftTest : public GameTest {
protected:
    using Model = GiftBagProgressModel;
    static constexpr int shopId = 6700, packEnergy = 7;
    static constexpr std::string_view window = UINameConst::UIPopupGiftBagProgressTask;
    static constexpr std::string_view notice = UINameConst::UIPopupGiftBagProgressTaskCompleted;
    static constexpr TaskRow twoOrders{Model::CompleteOrder, Model::Special, 2};
    static constexpr TaskRow bubbleInAnHour{Model::Bubble, Model::Special, 1, 3600};

    static Model& Gift() { return Model::Instance(); }
    static const Model::Task& Task(int id) { return *Gift().DailyTaskConfig().at(id - 1); }
    static std::vector<int> Claimable() { return Gift().Storage().canCollectLevels.Copy(); }
    static int Energy() { return UserData::Instance().GetRes(UserData::Energy); }

    // The tasks get the ids 1, 2, ..., and each pays ten times its id in energy.
    static std::string Sheets(const std::vector<TaskRow>& rows) {
        std::string tasks;
        for (int id = 1; const TaskRow& row : rows) {
            tasks += id > 1 ? ", {" : "{";
            tasks += Format(R"("Id": {0}, "GroupId": 1, "CollectType": {1}, "TargetType": {2}, "CollectCount": {3},
                               "LimitCompleteTime": {4}, "RewardId": [201], "RewardNum": [{0}0],
                               "LabelText": "growing_gift_task_orders")",
                            id++, row.counted, row.target, row.count, row.limit) +
                     "}";
        }
        return R"({"giftbagprogressglobalconfig": [{"Id": 1, "ShopId": 6700, "RewardId": [201], "RewardNum": [7]}],
                   "giftbagprogresstaskconfig": [)" +
               tasks + "]}";
    }
    void StartWith(const std::vector<TaskRow>& rows) {
        GoToBoard();
        Play("option frame-rate 20", "option energy 1000");
        EventTrials::RaiseLevelFor(Gift());
        Run(0.1);
        ActivityManager::Instance().ParseActivityServerData({});
        EventTrials::Schedule(Gift(), {.config = Sheets(rows)});
        ASSERT_TRUE(Config::GiftBagProgressConfigManager::Instance().ConfigFromRemote);
    }
    static void Buy() { Gift().Deliver(*Config::GlobalConfigManager::GetTableShopByID(shopId)); }
    static void ServeTwoOrders() {
        Gift().OnCompleteOrder();
        Gift().OnCompleteOrder();
    }
    static std::string TextAt(std::string_view view, std::string_view path) {
        return Find(view, path).Get<Text>()->GetText();
    }
};

TEST_F(GrowingGiftTest, RealPlayFinishesEveryKindOfTask) {
    StartWith({{UserData::Energy, Model::Consume, 1},
               {Model::Bubble, Model::Special, 1},
               {UserData::Diamond, Model::Consume, 1},
               {Model::FlashSale, Model::Special, 2},
               {Model::GetCoin, Model::Special, 1},
               {Model::CompleteOrder, Model::Special, 1},
               {UserData::Coin, Model::Add, 1}});
    Play("drag cell 30 31", "run 0.5", "tap cell 31", "run 0.2");
    EXPECT_THAT(Claimable(), ElementsAre(1));

    Play("option gems 500", "option cell 32=11005", "option bubble 32", "run 0.5");
    TakeOffer(*MergeMainController::Get()->Board(), 32, /*byVideo=*/false);
    Run(0.2);
    EXPECT_THAT(Claimable(), ElementsAre(1, 3, 2));

    ASSERT_TRUE(StoreModel::Instance().RefreshFlashShop(FlashSaleModel::RefreshKind::Video));
    StorageStoreItem& slot = *StoreModel::flashSale().items[3];
    slot.priceType = SaleItem::Videos;
    slot.price = 2;
    EXPECT_FALSE(FlashSale::Get().AddWatchRvCount(slot.itemId)) << "one video of two is no purchase";
    Run(0.2);
    EXPECT_FALSE(Gift().IsClaimable(Task(4)));
    StoreModel::Instance().BuyFlashSaleItem(0);
    Run(0.2);
    EXPECT_THAT(Claimable(), ElementsAre(1, 3, 2, 4));

    Play("option slot-order 4=11007", "option cell 33=11007", "run 7",
         "tap Merge/MergeMain Root/TaskList/Viewport/Content/Order0/Root/Button", "run 1");
    EXPECT_THAT(Claimable(), testing::UnorderedElementsAre(1, 2, 3, 4, 5, 6, 7));
    EXPECT_EQ(Gift().GetTaskCollectCount(Task(1)), 1) << "one tap is one energy";

    const int coins = Gift().GetTaskCollectCount(Task(5));
    UserData::Instance().AddRes({{UserData::RecoverCoinStar, 30}}, {});
    EXPECT_EQ(Gift().GetTaskCollectCount(Task(5)), coins + 30);
}

TEST_F(GrowingGiftTest, ARewardIsTakenOnceAndOnlyByABuyerWhoEarnedIt) {
    StartWith({twoOrders, {Model::CompleteOrder, Model::Special, 3}});
    ServeTwoOrders();
    EXPECT_EQ(Gift().GetRewardEnergy(), packEnergy + 10);
    EXPECT_FALSE(Gift().CollectTaskReward(Task(1)));

    Buy();
    EXPECT_FALSE(Gift().CollectTaskReward(Task(2)));
    EXPECT_TRUE(Gift().CollectTaskReward(Task(1)));
    EXPECT_FALSE(Gift().CollectTaskReward(Task(1)));
    EXPECT_EQ(Energy(), 1000 + packEnergy + 10);

    RestartGame();
    EventTrials::Schedule(Gift(), {.config = Sheets({twoOrders, {Model::CompleteOrder, Model::Special, 3}})});
    Gift().OnCompleteOrder();
    EXPECT_THAT(Claimable(), ElementsAre(2));

    // The end pays what waits, and a window that is still open cannot pay it again.
    Play("clock +200000");
    EXPECT_TRUE(Gift().CheckUnCollectTaskRewards());
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupActivityUnCollectReward));
    EXPECT_FALSE(Gift().CollectTaskReward(Task(2)));
    EXPECT_FALSE(Gift().CheckUnCollectTaskRewards());
    EXPECT_EQ(Energy(), 1000 + packEnergy + 10 + 20);
}

TEST_F(GrowingGiftTest, ARipeRewardFollowsTheSheetsAndOutlivesItsRow) {
    const std::vector<TaskRow> both{twoOrders, twoOrders};
    StartWith(both);
    Buy();
    ServeTwoOrders();
    std::string sheets = Sheets(both);
    const std::string tenEnergy = R"([201], "RewardNum": [10])";
    sheets.replace(sheets.find(tenEnergy), tenEnergy.size(), R"([101], "RewardNum": [3])");
    while (IsOpen(notice)) Run(1);
    EventTrials::Schedule(Gift(), {.config = sheets});
    const int gems = UserData::Instance().GetRes(UserData::Diamond);
    EXPECT_TRUE(Gift().CollectTaskReward(Task(1)));

    Run(0.1);
    EventTrials::Schedule(Gift(), {.config = Sheets({twoOrders})});
    Play("clock +200000");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Diamond), gems + 3);
    EXPECT_EQ(Energy(), 1000 + packEnergy + 20);
}

TEST_F(GrowingGiftTest, NewSheetsThatAskForLessFinishATaskAsSoonAsTheWindowIsClosed) {
    StartWith({{Model::CompleteOrder, Model::Special, 5}, {Model::FlashSale, Model::Special, 1}});
    ServeTwoOrders();
    ASSERT_TRUE(Gift().CanShowUI());
    Run(0.5);
    EventTrials::Schedule(Gift(), {.config = Sheets({{Model::Bubble, Model::Special, 1}, twoOrders, twoOrders})});
    EXPECT_THAT(Claimable(), IsEmpty());
    Play("back", "run 2");
    EXPECT_THAT(Claimable(), ElementsAre(2, 3));
    Play(Format("until window {0} 9", notice));
}

TEST_F(GrowingGiftTest, ACardPackThatWasPaidForWaitsForAnAlbum) {
    StartWith({twoOrders});
    std::string sheets = Sheets({twoOrders});
    const std::string tenEnergy = R"([201], "RewardNum": [10])";
    sheets.replace(sheets.find(tenEnergy), tenEnergy.size(), R"([911], "RewardNum": [2])");
    Run(0.1);
    EventTrials::Schedule(Gift(), {.config = sheets});
    ServeTwoOrders();
    Buy();
    EXPECT_TRUE(Gift().CollectTaskReward(Task(1)));
    EXPECT_EQ(LaterUse::TakeOut(UserData::CardPackageFreeLevel1), 2);
    EXPECT_EQ(Energy(), 1000 + packEnergy);
}

TEST_F(GrowingGiftTest, ATimedTaskMustBeFinishedAndPaidForInTime) {
    StartWith({bubbleInAnHour, {Model::Bubble, Model::Special, 1, 7200}, {Model::Bubble, Model::Special, 2, 3600}});
    Gift().OnBreakBubble();
    EXPECT_THAT(Claimable(), IsEmpty());
    EXPECT_EQ(Gift().GetRewardEnergy(), packEnergy + 10 + 20);
    Play("run 3.5", "clock +3600");
    EXPECT_EQ(Gift().GetRewardEnergy(), packEnergy + 20);

    Buy();
    Gift().OnBreakBubble();
    EXPECT_THAT(Claimable(), ElementsAre(2));
    EXPECT_FALSE(IsOpen(notice)) << "it has been announced before";
    EXPECT_FALSE(Gift().IsTaskCanShow(Task(1)));
}

TEST_F(GrowingGiftTest, ADeadlineThatPassesDuringThePaymentTakesNothingAway) {
    StartWith({bubbleInAnHour, {Model::Bubble, Model::Special, 2, 3600}});
    Gift().OnBreakBubble();
    Play("clock +3590");
    Gift().NotePurchaseStarted(*Config::GlobalConfigManager::GetTableShopByID(shopId));
    Play("clock +60");
    Gift().OnBreakBubble();
    Buy();
    EXPECT_THAT(Claimable(), ElementsAre(1));
}

TEST_F(GrowingGiftTest, WhatWasReachedInTimeComesWithAPaymentThatOutlivesTheRun) {
    StartWith({bubbleInAnHour, {Model::Bubble, Model::Special, 2, 3600}});
    Gift().OnBreakBubble();
    Gift().NotePurchaseStarted(*Config::GlobalConfigManager::GetTableShopByID(shopId));
    Play("clock +200000");
    RestartGame();
    ActivityManager::Instance().ParseActivityServerData({});
    Buy();
    EXPECT_EQ(Energy(), 1000 + packEnergy + 10);
}

TEST_F(GrowingGiftTest, ItClosesEarlyWhenNothingIsLeftToEarn) {
    StartWith({twoOrders, bubbleInAnHour});
    Buy();
    ServeTwoOrders();
    Gift().CollectTaskReward(Task(1));
    EXPECT_TRUE(Gift().IsOpenPrivate());
    Play("clock +3600");
    EXPECT_FALSE(Gift().IsOpenPrivate());
}

TEST_F(GrowingGiftTest, AnAnnouncedTaskThatWasPaidForTooLateKeepsItOpen) {
    StartWith({twoOrders, bubbleInAnHour});
    Gift().OnBreakBubble();
    Play("run 3.5", "clock +3600");
    Buy();
    ServeTwoOrders();
    Gift().CollectTaskReward(Task(1));
    EXPECT_THAT(Claimable(), IsEmpty());
    EXPECT_TRUE(Gift().IsOpenPrivate());
}

TEST_F(GrowingGiftTest, WhatHasGrownIsLostAtTheEndUnlessAPaymentStillArrives) {
    StartWith({twoOrders});
    ServeTwoOrders();
    Play("clock +200000");
    EXPECT_FALSE(Gift().CheckUnCollectTaskRewards());
    EXPECT_EQ(Energy(), 1000);
    Buy();
    EXPECT_EQ(Energy(), 1000 + packEnergy + 10);
}

TEST_F(GrowingGiftTest, WhatHasGrownWaitsAWeekForAPaymentThatARestartHasHeldUp) {
    GoToBoard();
    EventTrials::RaiseLevelFor(Gift());
    auto growAndReturnAfter = [this](int days) {
        EventTrials::Schedule(Gift(), {.id = std::to_string(days)});
        Gift().OnConsumeRes(UserData::Energy, 50);
        Play("option energy 1000", Format("clock +{0}", days * 86400));
        RestartGame();
        ActivityManager::Instance().ParseActivityServerData({});
    };
    constexpr int shippedPack = 150, firstTask = 100;
    growAndReturnAfter(4);
    Buy();
    EXPECT_EQ(Energy(), 1000 + shippedPack + firstTask);
    Buy();
    EXPECT_EQ(Energy(), 1000 + 2 * shippedPack + firstTask);

    growAndReturnAfter(10);
    EXPECT_TRUE(SavedHome().giftBagProgress.IsEmpty());
}

TEST_F(GrowingGiftTest, ItPopsUpOnceADayUntilItIsBought) {
    StartWith({twoOrders});
    EXPECT_TRUE(Gift().CanShowUI());
    EXPECT_FALSE(Gift().CanShowUI());
    Play("clock +86400");
    EXPECT_TRUE(Gift().CanShowUI());
    Play("option ResetGiftBagProgress");
    Buy();
    EXPECT_FALSE(Gift().CanShowUI());
}

TEST_F(GrowingGiftTest, AGroupWithoutTasksIsNotOffered) {
    StartWith({});
    EXPECT_FALSE(Gift().CanShowUI());
    EXPECT_EQ(GiftBagProgressUtils::GetTaskEntrance(), nullptr);
}

TEST_F(GrowingGiftTest, TwoTasksFinishedAtOnceAreToldInTurnWhileTheBadgeWaits) {
    StartWith({{UserData::Coin, Model::Add, 100}, {UserData::Coin, Model::Add, 120}});
    Gift().OnAddRes(UserData::Coin, 95);
    Run(2.5);
    const Text& badge = GiftBagProgressUtils::GetTaskEntrance()->Child<Text>("Root/node/Text");
    Gift().OnAddRes(UserData::Coin, 35);
    EXPECT_EQ(TextAt(notice, "Root/Task/Normal/Slider/Text"), "65/100");
    Run(1.5);
    EXPECT_EQ(TextAt(notice, "Root/Task/Normal/Slider/Text"), "85/120");
    EXPECT_EQ(badge.GetText(), "7");
    Run(1.1);
    EXPECT_EQ(badge.GetText(), "17");
    Run(2);
    EXPECT_FALSE(IsOpen(notice));
    EXPECT_EQ(badge.GetText(), "37");
}

TEST_F(GrowingGiftTest, PlayGoesOnUnderTheNoticeAndWhoeverGoesHomeCutsItShort) {
    StartWith({twoOrders});
    ServeTwoOrders();
    Play("drag cell 30 31", "run 0.3", "tap cell 31", "expect energy = 999");
    ASSERT_TRUE(IsOpen(notice));
    Play("back", "run 1");
    EXPECT_FALSE(IsOpen(UINameConst::MergeMain)) << "The key is for the board.";
    EXPECT_FALSE(IsOpen(notice));
    GoToBoard();
    Run(2.5);
    EXPECT_EQ(GiftBagProgressUtils::GetTaskEntrance()->Child<Text>("Root/node/Text").GetText(), "17");
}

TEST_F(GrowingGiftTest, TheNoticeStaysOnTheScreenOfATablet) {
    Screen::SetSize(1024, 1366);
    StartWith({twoOrders});
    ServeTwoOrders();
    Run(0.5);
    const Node& card = Find(notice, "Root");
    float halfHeight = card.Size().y / 2 * card.Parent()->LocalScale().y * Screen::PixelsPerUnit();
    EXPECT_GE(WorldToScreen(card.Position()).y, halfHeight);
}

TEST_F(GrowingGiftTest, TheWindowListsRipeTasksFirstAndDropsAMissedOne) {
    StartWith({bubbleInAnHour, {Model::FlashSale, Model::Special, 1}, twoOrders});
    ASSERT_TRUE(Gift().CanShowUI());
    auto shownRows = [] {
        std::vector<std::string> names;
        for (const Node* row : Find(window, "Root/Scroll View/Viewport/Content").Children())
            if (row->IsActive()) names.push_back(row->Name());
        return names;
    };
    ServeTwoOrders();
    EXPECT_THAT(shownRows(), ElementsAre("Task3", "Task1", "Task2"));
    Buy();
    Gift().CollectTaskReward(Task(3));
    EXPECT_THAT(shownRows(), ElementsAre("Task1", "Task2", "Task3"));
    EXPECT_EQ(TextAt(window, "Root/Harvest/Text"), "<sprite=6><sprite=0>");
    Play("clock +3600", "run 1.1");
    EXPECT_THAT(shownRows(), ElementsAre("Task2", "Task3"));
    EXPECT_EQ(TextAt(window, "Root/Harvest/Text"), "<sprite=5><sprite=0>") << "the sign promises no more than the rows";
}

TEST_F(GrowingGiftTest, AClaimedItemFliesToTheQueueAndADoubleTapBringsNoSecondOne) {
    StartWith({});
    std::string sheets = Sheets({twoOrders, {Model::CompleteOrder, Model::Special, 3}});
    const std::string energy = R"([201], "RewardNum": [10])";
    sheets.replace(sheets.find(energy), energy.size(), R"([11005], "RewardNum": [1])");
    EventTrials::Schedule(Gift(), {.id = "items", .config = sheets});
    Gift().Storage().buyState = true;
    ServeTwoOrders();
    Play("run 3", "tap Merge/MergeMain Root/TaskList/Viewport/Content/Dc_GameGiftBagProgress", "run 1");
    Button& claim = *Find(window, "Root/Scroll View/Viewport/Content/Task1/Receive/ReceiveButton").Get<Button>();
    claim.clicked.Raise();
    claim.clicked.Raise();
    Play("until idle", "expect queue = [11005]");
}

TEST_F(GrowingGiftTest, AnalyticsHearsOfEachOpeningAndEachClaim) {
    StartWith({twoOrders, bubbleInAnHour});
    std::vector<std::string> reports;
    GameBIManager::Instance().gameEventSent.Add(
        Unowned([&](Protocol::GameEventType type, const std::string& data1, const std::string& data2) {
            if (type == Protocol::GAME_EVENT_PROGRESS_TAP_INTO) reports.push_back("open " + data1 + " " + data2);
            if (type == Protocol::GAME_EVENT_GROGRESSPACK_REWARD) reports.push_back("claim " + data1 + " " + data2);
        }));
    ASSERT_TRUE(Gift().CanShowUI());
    Play("run 1", "back");
    Buy();
    Play("run 2.5", "back", "until idle");
    Gift().OnBreakBubble();
    Play("run 3", "tap Merge/MergeMain Root/TaskList/Viewport/Content/Dc_GameGiftBagProgress", "run 1");
    Tap(window, "Root/Scroll View/Viewport/Content/Task2/Receive/ReceiveButton");
    EXPECT_THAT(reports, ElementsAre("open 0 0", "open 2 1", "claim 2 1"));
}

}
