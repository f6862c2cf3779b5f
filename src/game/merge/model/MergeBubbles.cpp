// Bubbles: a merge may leave a copy of its item in one, to be freed within a minute.
#include <algorithm>

#include "config/global/GlobalConfigManager.h"
#include "framework/DebugSwitches.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "platform/core/Format.h"
#include "platform/core/Random.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/Utils.h"

namespace Game {

using Config::GlobalConfigManager;

bool MergeManager::IsCanOccurBubble(int id) {
    const TableMergeItem* row = RowOf(id);
    DebugSwitches& debug = DebugSwitches::Instance();
    bool isHit = false;
    if (row && !row->bubble_rate.empty()) {
        const int draw = Random::Shared().Int(0, 100), chance = row->bubble_rate[0];
        isHit = draw < chance;
        if (ConfigurationController::Instance().IsDebug()) {
            debug.bubbleCreateInfo = Format("randomRate:{0},occurRate:{1}", draw / 100.f, chance / 100.f);
            if (!isHit) debug.bubbleFaileInfo = "随机未命中";
        }
    }
    return debug.isSetBubblRateOpen ? debug.isOpenBubblRate : isHit;
}

bool MergeManager::TodayIsCanProductBubble(int id) {
    const bool isAtLimit = IsArrivalMaxBubbleCount(id), isAllowed = !isAtLimit && !IsProductBubbleInCd();
    DebugSwitches& debug = DebugSwitches::Instance();
    if (!isAllowed && ConfigurationController::Instance().IsDebug())
        debug.bubbleFaileInfo = isAtLimit ? "今日已到达最大数量 | 单个气泡到达上限" : "两次气泡CD中";
    return debug.isSetBubblRateOpen ? debug.isOpenBubblRate : isAllowed;
}

bool MergeManager::IsArrivalTodayBubbleMaxCount() {
    RefreshBubbleInfo();
    StorageMergeBoard* board = storageBoard();
    return !board || board->todayBubbleCount >= GlobalConfigManager::GetNumValue("TodayMaxBubbleCount");
}

bool MergeManager::IsArrivalMaxBubbleCount(int id) {
    const TableMergeItem* row = RowOf(id);
    return IsArrivalTodayBubbleMaxCount() || !row || storageBoard()->todayBubbleInfo.Get(id) >= row->day_bubble_count;
}

int MergeManager::GetCreateBubbleCD() const {
    StorageMergeBoard* board = storageBoard();
    int64_t since = board ? SecondsSince(board->lastProductBubbleTime) : -1;
    return since < 0
               ? 0
               : static_cast<int>(std::max<int64_t>(GlobalConfigManager::GetNumValue("ProductBubbleCD") - since, 0));
}

int MergeManager::RandomBubbleType(int id) {
    const TableMergeItem* row = RowOf(id);
    return row ? Utils::RandomByWeight(row->unlcok_power_bubble) : 0;
}

void MergeManager::SetBoardItemBubbleType(int type, int index, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item) return;
    item->bubbleType = type;
    item->bubbleDiscount = BubbleDiscount::Get().PercentOfPrice(item->id);
}

void MergeManager::RecordBubbleInfo(int id) {
    StorageMergeBoard* board = storageBoard();
    if (!board) return;
    RefreshBubbleInfo();
    ++board->todayBubbleCount;
    board->lastProductBubbleTime = Now();
    board->todayBubbleInfo.Set(id, board->todayBubbleInfo.Get(id) + 1);
}

void MergeManager::RefreshBubbleInfo(bool force) {
    StorageMergeBoard* board = storageBoard();
    if (!board || board->todayBubbleCount == 0 ||
        (!force && Utils::IsSameDay(Now(), static_cast<int64_t>(board->lastProductBubbleTime.Get()))))
        return;
    board->todayBubbleCount = 0;
    board->todayBubbleInfo.Clear();
}

int MergeManager::GetBubbleLeftCdTime(int index, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!IsBubble(item) || !RowOf(item)) return 0;
    if (item->isPause) return item->pauseCDTime;
    BeginByNow(item->openTime);
    return LeftOf(BubbleCD, SecondsSince(item->openTime), nullptr);
}

void MergeManager::PauseCd(int index, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!RowOf(item) || item->isPause) return;
    if (IsBubble(item)) item->pauseCDTime = std::max(GetBubbleLeftCdTime(index, boardId), 1);  // it may be bursting
    item->isPause = true;
}

void MergeManager::ResumeCd(int index, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item || !item->isPause) return;
    if (IsBubble(item)) item->openTime = Now() - (BubbleCD - item->pauseCDTime);
    item->isPause = false;
}

void MergeManager::PauseAllCdTime(MergeBoardEnum boardId) {
    for (int i = 0; i < GetBoardCount(boardId); ++i)
        if (IsBubble(i, boardId)) PauseCd(i, boardId);
}

void MergeManager::ResumAllCdTime(MergeBoardEnum boardId) {
    for (int i = 0; i < GetBoardCount(boardId); ++i)
        if (GetBubbleLeftCdTime(i, boardId) > 0) ResumeCd(i, boardId);
}

}
