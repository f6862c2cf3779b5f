// Options for the merge board, its bubbles and the orders.
#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "debug/options/DebugCmdExecute.h"
#include "debug/options/OptionGroup.h"
#include "framework/DebugSwitches.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/model/BaseOrderManager.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

StorageMergeBoard& SavedMainBoard() {
    StorageMergeBoard* board = MergeManager::GetStorageBoard(MergeBoardEnum::Main);
    if (!board) throw ScriptFailure("the save has no main board");
    return *board;
}

// Returns a fresh item of the id that the tester has typed, or null if the table has no such row.
MergeItemPtr MakeChosenItem() {
    const int id = DebugOptions::Current().addMergeId;
    if (!RowOf(id)) return nullptr;
    MergeItemPtr item = MergeManager::Instance().GetEmptyItem();
    item->id = id;
    item->state = static_cast<int>(MergeItemStatus::open);
    return item;
}

void AddMergeItem() {
    MergeItemPtr item = MakeChosenItem();
    if (!item) return;
    MergeManager::Instance().AddRewardItem(item, MergeBoardEnum::Main);
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_EVENT_SPLIT});
}

void AddBagItem() {
    MergeItemPtr item = MakeChosenItem();
    if (!item) return;
    MergeManager::Instance().AddRewardItem(item, MergeBoardEnum::Main);
    MergeManager::Instance().AddBagItem(MakeChosenItem(), MergeBoardEnum::Main);
}

// Only findings are errors, so that a sound table passes in scripts.
void CheckFlashSales() {
    Log::Info("闪购奖励 检测开始");
    for (const Ad::FlashSale& row : AdConfigExtendConfigManager::Instance().FlashSaleList) {
        const int rowId = row.Id;
        const size_t items = row.GemItem.size(), weights = row.GmeWighht.size(), prices = row.GemPrice.size();
        for (int id : row.GemItem)
            if (!UserData::IsResource(id) && !RowOf(id)) Log::Error("tableId {0} mergeItem null ID: {1}", rowId, id);
        if (items != weights)
            Log::Error("tableId {0} GemItem != GemWight: table.GemItem.Count:{1} table.GmeWighht.Count :{2}", rowId,
                       items, weights);
        if (items != prices)
            Log::Error("tableId {0} GemItem != GemPrice:  table.GemItem.Count{1} table.GemPrice.Count:{2}", rowId,
                       items, prices);
    }
    Log::Info("闪购奖励 检测结束");
}

void ClearMergeBoard() {
    if (StorageMergeBoard* board = MergeManager::GetStorageBoard(MergeBoardEnum::Main))
        for (const MergeItemPtr& item : board->items) item->id = -1;
    DebugCmdExecute::QuitApp();
}

void ClearTempBag() {
    if (StorageMergeBoard* board = MergeManager::Instance().storageBoard()) board->rewards.Clear();
    MergeEvent::MERGE_REWARD_REFRESH.Raise();
}

void ClearBuildCd() {
    const MergeMainController* screen = MergeMainController::Get();
    const MergeBoard* board = screen ? screen->Board() : nullptr;
    if (!board || !board->IsIndexValid(board->SelectIndex())) return;
    MergeItemPtr item = MergeManager::Instance().GetBoardItem(board->SelectIndex(), board->BoardId());
    if (!RowOf(item) || !MergeConfigManager::IsProductItem(RowOf(item))) return;
    item->storeMax = 0;
    if (const auto& view = board->GetGridByIndex(board->SelectIndex())->board) view->RefreshAllStatus();
}

void AddMergeOptions(const OptionGroup& merge) {
    merge.Parameter({"AddMergeId", "mergeId", 100}, &DebugOptions::addMergeId);
    merge.Button({"AddMergeItem", "增加merge元素", 110}, AddMergeItem);
    merge.Button({"AddBagItem", "增加背包Merge元素", 110}, AddBagItem);
    merge.Button({"CheckGuideMergeId", "效验任务mergeId", 120}, CheckFlashSales);
    merge.Button({"ClearMergeBoard", "清空棋盘"}, ClearMergeBoard);
    merge.HidingButton({"ClearTempBag", "清理临时背包"}, ClearTempBag);
    merge.HidingButton({"ClearBuildCd", "清理选中建筑Cd"}, ClearBuildCd);
    merge.Parameter({"Merge2Multiple", "2倍能量能量狂潮"}, &DebugOptions::Merge2Multiple);
    merge.Parameter({"Merge4Multiple", "4倍能量能量狂潮"}, &DebugOptions::Merge4Multiple);
    merge.Button({"SetMergeMultiple", "设置能量狂潮副产品产出概率"}, [] {
        const DebugOptions& options = DebugOptions::Current();
        MergeConfigManager::DebugSetEnergytorrent(options.Merge2Multiple, options.Merge4Multiple);
    });
}

std::string BubbleInfo() {
    const DebugSwitches& debug = DebugSwitches::Instance();
    return Format("泡产生的随机概率: \t{0}\n今日已经产生气泡: \t{1}，Max:{2}\n剩余CD时间: \t{3}\n失败原因: \t{4}\n",
                  debug.bubbleCreateInfo, int(SavedMainBoard().todayBubbleCount),
                  Config::GlobalConfigManager::GetNumValue("TodayMaxBubbleCount"),
                  MergeManager::Instance().GetCreateBubbleCD(), debug.bubbleFaileInfo);
}

void AddBubbleOptions(const OptionGroup& bubble) {
    bubble.ReadOut({"BubbleInfo", "气泡debug信息"}, BubbleInfo);
    bubble.DebugBuildSwitch(
        {"DebugBubblRate", "关闭气泡概率"}, [] { return DebugSwitches::Instance().isOpenBubblRate; },
        [](bool isOn) {
            DebugSwitches::Instance().isSetBubblRateOpen = true;
            DebugSwitches::Instance().isOpenBubblRate = isOn;
        });
    bubble.Button({"DebugClearTotalBubbleNumber", "清除今日气泡总数"}, [] { SavedMainBoard().todayBubbleCount = 0; });
    bubble.Button({"DebugClearBubbleNumber", "清除单气泡总数"}, [] { SavedMainBoard().todayBubbleInfo.Clear(); });
    bubble.Button({"DebugClearBubbleGuide", "清除单气泡引导"}, [] {
        DebugOptions::CleanGuideList({312, 313, 1021, 1031});
    });
}

void AddOrderOptions(const OptionGroup& order) {
    order.HidingButton({"FinishAllOrder", "完成所有任务"}, [] {
        BaseOrderManager& orders = BaseOrderManager::Instance();
        for (const auto& current : orders.CurrentOrders()) orders.DebugFinishOrderIds.insert(current->id);
        EventEnum::DEBUG_ORDER_REFRESH.Post();
    });
    order.Button({"RestDebugFlag", "重置完成任务标记"}, [] {
        BaseOrderManager::Instance().DebugFinishOrderIds.clear();
        EventEnum::DEBUG_ORDER_REFRESH.Post();
    });
    order.Value<bool>(
        {"DebugModule", "开关debug模式"}, [] { return BaseOrderManager::Instance().IsOpenDebugModule; },
        [](bool isOn) {
            BaseOrderManager::Instance().IsOpenDebugModule = isOn;
            EventEnum::DEBUG_ORDER_REFRESH.Post();
        });
    order.Button({"CleanOrderCD", "清除CD"}, [] { SavedOrders().orderRefreshTime.Clear(); });
}

}

void AddBoardOptions(Feature& feature) {
    AddMergeOptions({feature, OptionCategory::Merge});
    AddBubbleOptions({feature, OptionCategory::Bubble});
    AddOrderOptions({feature, OptionCategory::Order});
    OptionGroup{feature, OptionCategory::FishPondCleanup}.Variable<bool>(
        {"IsHaveAll", "忽略物品"}, []() -> auto& { return DebugSwitches::Instance().isHaveAll; });
}

}
