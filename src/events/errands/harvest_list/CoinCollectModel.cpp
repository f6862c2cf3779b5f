#include "events/errands/harvest_list/CoinCollectModel.h"

#include <algorithm>
#include <limits>
#include <string>

#include "common/events/EventEnum.h"
#include "events/errands/harvest_list/UICoinCollectTaskCompletedController.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PhaseLength.h"
#include "events/kit/model/SeenWindows.h"
#include "events/kit/model/SheetRows.h"
#include "events/kit/model/Uncollected.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::CoinCollectConfigManager& Sheets() {
    return Config::CoinCollectConfigManager::Instance();
}

constexpr auto harvestReason = Protocol::ITEM_CHANGE_REASON_COINRUSH_MISSION;

}

CoinCollectModel::CoinCollectModel()
    : EventModel({.key = "harvest_list",
                  .type = "OPS_EVENT_TYPE_COIN_COLLECT",
                  .unlock = FuncUnlockType::CoinCollect,
                  .loadSheets = LoadSheets<Config::CoinCollectConfigManager>,
                  .endReason = {harvestReason}},
                 &StorageHome::coinCollect) {}

int64_t CoinCollectModel::PreviewLength() const {
    return HoursIn(Sheets().PreheatConfigList.First(), &Config::PreheatConfig::PreheatTime);
}

// The last prize may be waiting for the player.
void CoinCollectModel::FollowSheets() {
    FollowTaken(Storage().alreadyCollectLevels, Tasks());
    auto& waiting = Storage().unCollectRewards;
    if (waiting.IsEmpty()) return;
    waiting.Clear();
    Uncollected::Add(waiting, FinialRewards());
}

void CoinCollectModel::OnScheduled() {
    Storage().startActivityTime = PreviewEnd();
    // New sheets may ask for less than the player has already.
    if (IsRunning() && !IsOver()) CheckTaskComplete(0);
}

// --- The list

const Config::Table<CoinCollectModel::Task>& CoinCollectModel::Tasks() {
    return Sheets().CoinCollectTaskConfigList;
}

ResList CoinCollectModel::FinialRewards() {
    const Config::LastRewardConfig* last = Sheets().LastRewardConfigList.First();
    return last ? ResData::FromLists(last->RewardId, last->RewardNum) : ResList();
}

int CoinCollectModel::GetTaskCollectCount(const Task& task) const {
    switch (task.TargetType) {
        case Gained: return Storage().targetCollectState.Get(task.CollectType);
        case Spent: return Storage().targetConsumeState.Get(task.CollectType);
        case Special: return Storage().specialTargetState.Get(task.CollectType);
        default: return 0;
    }
}

int CoinCollectModel::Level() const {
    return static_cast<int>(std::ranges::count_if(Tasks(), [this](const Task& task) { return IsDone(task); }));
}

// --- Playing

void CoinCollectModel::ListenToPlay() {
    EventEnum::AddRes.Listen({this, &CoinCollectModel::OnAddRes});
    EventEnum::ConsumeRes.Listen({this, &CoinCollectModel::OnConsumeRes});
    UserData::Instance().coinsEarned.Add(UserData::CounterOrder::Other,
                                         {this, [this](int /*id*/, int count) { OnGetCoin(count); }});
}

void CoinCollectModel::Count(Counter& counter, int type, int count) {
    if (!IsRunning() || IsOver()) return;
    int64_t sum = int64_t{counter.Get(type)} + count;
    counter.Set(type, static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max())));
    CheckTaskComplete(count);
}

void CoinCollectModel::CheckTaskComplete(int added) {
    for (const Task& task : Tasks())
        if (!IsDone(task) && GetTaskCollectCount(task) >= task.CollectCount) CompletedCoinRushTask(task, added);
    StorageCoinCollect& record = Storage();
    if (!IsMaxLevel() || !record.unCollectRewards.IsEmpty()) return;
    Uncollected::Add(record.unCollectRewards, FinialRewards());
    if (CanCollect()) SeenWindows::Forget(UINameConst::UICoinCollectMain);
}

// The coins of a reward count as earned, so the next line may be done inside this call.
void CoinCollectModel::CompletedCoinRushTask(const Task& task, int added) {
    Storage().alreadyCollectLevels.Add(task.Id);
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.SendGameEvent(Protocol::GAME_EVENT_COINRUSH_MISSION, std::to_string(task.Id));
    const ResList rewards = ResData::FromLists(task.RewardId, task.RewardNum);
    analytics.SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_COINRUSH_MISSION);
    const FinishedHarvestTask news{
        .task = task, .oldValue = std::max(0, task.CollectCount - added), .prize = PaidPrize(rewards, harvestReason)};
    auto tell = [news] { UIManager::Open<UICoinCollectTaskCompletedController>(news); };
    // New sheets may complete it while a finger holds an item, or on the player's way in.
    const bool isEarnedInPlay = added > 0 && (SceneFsm::Current() == StatusType::Game || SceneFsm::IsAtHome());
    if (isEarnedInPlay)
        tell();
    else
        WhenScreenIsFree(Unowned(tell));
}

void CoinCollectModel::CollectFinalReward() {
    if (!CanCollect()) return;
    CommonRewardManager::Instance().PopCommonReward(Settle(Storage()), Grant::Now, harvestReason);
}

ResList CoinCollectModel::Settle(StorageCoinCollect& record) {
    if (record.unCollectRewards.IsEmpty()) return {};
    record.isCollectFinalReward = true;
    ResList rewards = Uncollected::TakeAll(record.unCollectRewards);
    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_COINRUSH_MISSION);
    return rewards;
}

bool CoinCollectModel::CanShowMainPopup() {
    return IsRunning() && !IsOver() && PopUpDaily("CoinCollect", UINameConst::UICoinCollectMain);
}

}
