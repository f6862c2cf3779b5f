#include "events/errands/post_round/DayLoopModel.h"

#include <ranges>
#include <string>

#include "events/errands/post_round/DayLoopConfigManager.h"
#include "events/errands/post_round/UIDayloopMainController.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/SheetRows.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Number.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/popups/Unasked.h"

namespace Game {

namespace {

const Config::DayLoopConfigManager& Sheets() {
    return Config::DayLoopConfigManager::Instance();
}

const ItemChangeReasonArgs paidByRound{Protocol::ITEM_CHANGE_REASON_DAY_LOOP_GEAT};

}

DayLoopModel::DayLoopModel()
    : EventModel({.key = "post_round",
                  .type = "OPS_EVENT_TYPE_DAY_LOOP",
                  .unlock = FuncUnlockType::DayLoop,
                  .loadSheets = LoadSheets<Config::DayLoopConfigManager>,
                  .endReason = paidByRound,
                  .group = &Ad::Common::DayLoopGroup},
                 &StorageHome::dayLoop) {}

bool DayLoopModel::IsCanShowActivity() const {
    const StorageDayLoop& record = Storage();
    const int group = record.isJoin ? record.groupId : PlayerGroup(/*withoutSegment=*/0);
    const bool hasGates = std::ranges::count(Sheets().DayLoopRewardList, group, &Config::DayLoopReward::GroupId) > 0;
    return IsRunning() && hasGates && !record.isCompletedAllReward;
}

void DayLoopModel::Join() {
    Storage().isJoin = true;
    Storage().groupId = PlayerGroup(/*withoutSegment=*/0);
    StartDeadline(Sheets().DayLoopSettingList[0].OpenTime);
}

// Another gate may be the last one now. Sheets that do not know the player's group have none.
void DayLoopModel::FollowSheets() {
    FollowTaken(Storage().getRewardIds, Sheets().DayLoopRewardList);
    const RewardTrack track = Track();
    if (Storage().isJoin && !track.Steps().empty())
        Storage().isCompletedAllReward = IsGetReward(track.Steps().back().id);
}

// --- Letters

void DayLoopModel::AddScore(const ScoreGain& gain) {
    if (!IsCanShowActivity()) return;
    Storage().totalScore += gain.points;
    FlyScore(gain, "Dc_GameDayLoop", "Dc_HomeDayLoop");
    if (CountReached() > 0) WhenScreenIsFree([] { Instance().CanPopReward(); });
}

void DayLoopModel::AddDiamondScore(int spent) {
    if (!CanAddScore()) return;
    StorageDayLoop& record = Storage();
    record.consumeTotalDiamond += spent;
    for (const Config::DayLoopDiamond& tier : Sheets().DayLoopDiamondList) {
        if (record.consumeTotalDiamond < tier.ConsumeArray[0] || record.consumeTotalDiamond > tier.ConsumeArray[1])
            continue;
        const int points = ToWhole(tier.Coefficient * static_cast<float>(spent));
        if (points > 0) AddScore({points, CurrencyGroupManager::Instance().GetResourcePosition(UserData::Diamond)});
        return;
    }
}

// --- Gates

RewardTrack DayLoopModel::TrackOf(const StorageDayLoop& record) {
    RewardTrack track;
    for (const Config::DayLoopReward& reward : Sheets().DayLoopRewardList)
        if (reward.GroupId == record.groupId)
            track.Add({reward.Id, reward.TargetScore, ResData::FromLists(reward.RewardIds, reward.RewardNums)});
    return track;
}

Progress DayLoopModel::ToNextGate() const {
    const RewardTrack track = Track();
    for (const RewardTrack::Step& gate : track.Steps())
        if (!IsGetReward(gate.id)) return {.have = GetTotoalScore(), .need = gate.score};
    return {.have = GetTotoalScore()};
}

int DayLoopModel::CountReached() const {
    return CanAddScore() ? Track().CountDue(GetTotoalScore(), Storage().getRewardIds) : 0;
}

// The last gate ends the round.
std::vector<RewardTrack::Step> DayLoopModel::TakeReached(StorageDayLoop& record) {
    std::vector<RewardTrack::Step> reached;
    const RewardTrack track = TrackOf(record);
    for (const RewardTrack::Step& gate : track.Steps()) {
        if (gate.score > record.totalScore || record.getRewardIds.Contains(gate.id)) continue;
        record.getRewardIds.Add(gate.id);
        if (gate.id == track.Steps().back().id) record.isCompletedAllReward = true;
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_DAYLOOP_REWARD, std::to_string(gate.id));
        GameBIManager::Instance().SendMergeEvent(gate.rewards, Protocol::MERGE_CHANGE_REASON_DAYLOOP_GET);
        reached.push_back(gate);
    }
    return reached;
}

std::vector<std::pair<int, PaidPrize>> DayLoopModel::PayReached() {
    std::vector<std::pair<int, PaidPrize>> prizes;
    if (!CanAddScore()) return prizes;
    for (const RewardTrack::Step& gate : TakeReached(Storage())) {
        ItemChangeReasonArgs reason = paidByRound;
        reason.data1 = std::to_string(gate.id);
        prizes.emplace_back(gate.id, PaidPrize(gate.rewards, reason));
    }
    return prizes;
}

ResList DayLoopModel::Settle(StorageDayLoop& record) {
    ResList owed;
    for (const RewardTrack::Step& gate : TakeReached(record))
        owed.insert(owed.end(), gate.rewards.begin(), gate.rewards.end());
    return owed;
}

// --- Pop-ups

void DayLoopModel::OpenDayLoopPanel() {
    UIManager::Open<UIDayloopMainController>({});
}

bool DayLoopModel::CanShowJoin() {
    if (!IsCanShowActivity() || Storage().isJoin || !IsOnDevice(UINameConst::UIDayloopMain)) return false;
    Join();  // the window shows the round from its first frame on
    UIManager::Open<UIDayloopMainController>({.showsHelp = true});
    return true;
}

bool DayLoopModel::CanPopReward() {
    if (CountReached() == 0 || !MayOpen(Unasked::Answer)) return false;
    OpenDayLoopPanel();
    return true;
}

}
