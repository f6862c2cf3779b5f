// Joins the Growing Gift to the game.
#include "events/kit/views/EventNotice.h"
#include "events/offers/kit/OfferSetup.h"
#include "events/offers/progress/GiftBagProgressEntries.h"
#include "events/offers/progress/GiftBagProgressModel.h"
#include "events/offers/progress/UIPopupGiftBagProgressTaskCompletedController.h"
#include "events/offers/progress/UIPopupGiftBagProgressTaskController.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "liveops/entries/ActivityDynamicEntryBase.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

GiftBagProgressModel& Growing() {
    return GiftBagProgressModel::Instance();
}

TrialSale GrowingGiftOnSale() {
    if (!Growing().IsOpenPrivate() || Growing().IsBought()) return {};
    int shopId = Growing().GlobalConfig()->ShopId;
    return {shopId, *Growing().FindPack(shopId)};
}

// Reports as much play as the next open task lacks. Only a buyer is owed its reward, so the pack counts as bought.
ResList FinishNextGrowingTask() {
    Growing().Storage().buyState = true;
    for (const auto* task : Growing().DailyTaskConfig()) {
        if (Growing().IsClaimable(*task) || Growing().IsClaimed(*task) || !Growing().IsTaskCanShow(*task)) continue;
        int missing = task->CollectCount - Growing().GetTaskCollectCount(*task);
        switch (task->TargetType) {
            case GiftBagProgressModel::Add: Growing().OnAddRes(task->CollectType, missing); break;
            case GiftBagProgressModel::Consume: Growing().OnConsumeRes(task->CollectType, missing); break;
            default: Growing().CheckCollectType(task->CollectType, missing);
        }
        return GiftBagProgressModel::RewardsOf(*task);
    }
    return {};
}

void ClaimGrowingTasks() {
    for (const auto* task : Growing().DailyTaskConfig()) Growing().CollectTaskReward(*task);
}

FinishedGrowingTask SampleGrowingNotice() {
    const auto* task = Growing().DailyTaskConfig().back();
    return {task, task->CollectCount / 2, task->CollectCount};
}

void AddGrowingGiftEntries(Feature& feature, OfferSetup& offer) {
    using TaskWindow = UIPopupGiftBagProgressTaskController;
    offer.Entry({.key = "Dc_HomeGiftBagProgress",
                 .place = EntryPlace::RightBar,
                 .view = "Prefabs/Activity/GiftBagProgress/DynamicHome_GiftBagProgress",
                 .open = [] { TaskWindow::Open(GrowingGiftSource::Home); }});
    offer.Entry<Game_GiftBagProgress>({.key = "Dc_GameGiftBagProgress",
                                       .view = "Prefabs/Activity/GiftBagProgress/DynamicGame_GiftBagProgress",
                                       .open = [] { TaskWindow::Open(GrowingGiftSource::OrderStrip); }});
    feature.Add(DynamicEntry::Of<Game_GiftBagProgressAnim>(
        "Dc_GameGiftBagProgressAnim", EntryPlace::GiftBagPoint,
        "Prefabs/Activity/GiftBagProgress/DynamicGame_GiftBagProgressAnim", [] { return Growing().IsOpenPrivate(); }));
}

void AddGrowingGiftOptions(Feature& feature) {
    constexpr const char* category = "进步礼包";
    feature.Option({"ResetGiftBagProgress", category, "重置"}, [] {
        DebugPanel::Get().Hide();
        Growing().DebugClear();
    });
    feature.Option({"GiftBagProgressSetEnd", category, "倒计时10秒"}, [] {
        DebugPanel::Get().Hide();
        Growing().SetTempEndTime(10);
    });
    auto type = AddNumberOption(feature, {"GiftBagProgressCollectType", category, "类型"});
    auto count = AddNumberOption(feature, {"GiftBagProgressCollectCount", category, "数量"});
    feature.Option({"GiftBagProgressConsume", category, "消耗"}, [type, count] {
        DebugPanel::Get().Hide();
        Growing().OnConsumeRes(*type, *count);
    });
    feature.Option({"GiftBagProgressAddRes", category, "获得"}, [type, count] {
        DebugPanel::Get().Hide();
        Growing().OnAddRes(*type, *count);
    });
    feature.Option({"GiftBagProgressOrder", category, "完成任务"}, [] { Growing().OnCompleteOrder(); });

    feature.ScriptKey("growing-energy", [] { return Growing().GetRewardEnergy(); });
}

}

void AddGiftBagProgress(Feature& feature) {
    OfferSetup offer(
        feature, Growing(),
        {.offer = GrowingGiftOnSale, .contents = {Config::GiftBagProgressConfigManager::path, "RewardId", "RewardNum"}},
        {.earn = FinishNextGrowingTask, .claim = ClaimGrowingTasks});
    feature.OnInit([] { Growing().ListenToPlay(); });
    offer.Window<UIPopupGiftBagProgressTaskController>(UINameConst::UIPopupGiftBagProgressTask);
    offer.Window<UIPopupGiftBagProgressTaskCompletedController>(UINameConst::UIPopupGiftBagProgressTaskCompleted,
                                                                SampleGrowingNotice);
    offer.Window<EventNotice>(UINameConst::UIGiftBagProgressHelp);
    UIManager::Instance()._WindowMetaPublic(UINameConst::UIPopupGiftBagProgressTask, UIWindowLayer::Normal,
                                            /*addUIMask=*/true);
    offer.EndPopUp("GiftBagProgressModel.CheckUnCollectTaskRewards",
                   [] { return Growing().CheckUnCollectTaskRewards(); });
    offer.PopUp("GiftBagProgressModel.CanShowUI", [] { return Growing().CanShowUI(); });
    AddGrowingGiftEntries(feature, offer);
    AddGrowingGiftOptions(feature);
}

}
