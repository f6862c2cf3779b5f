#include "events/errands/bell_fund/CoinCompetitionModel.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "events/errands/bell_fund/CoinCompetitionConfigManager.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PhaseLength.h"
#include "events/kit/model/SeenWindows.h"
#include "events/kit/model/Uncollected.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/UIPopupRewardController.h"
#include "home/popups/OpinionWindows.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::CoinCompetitionConfigManager& Sheets() {
    return Config::CoinCompetitionConfigManager::Instance();
}

}

CoinCompetitionModel::CoinCompetitionModel()
    : EventModel({.key = "bell_fund",
                  .type = "OPS_EVENT_TYPE_COIN_COMPETITION",
                  .unlock = "coin_competition_unlock",
                  .loadSheets = LoadSheets<Config::CoinCompetitionConfigManager>,
                  .endReason = {Protocol::ITEM_CHANGE_REASON_MISSION_NORMAL},
                  .opensEarly = true},
                 &StorageHome::coinCompetition) {}

int64_t CoinCompetitionModel::PreviewLength() const {
    return HoursIn(Sheets().CoinCompetitionConfigList.First(), &Config::CoinCompetitionConfig::PreheatTime);
}

void CoinCompetitionModel::OnSheets() {
    track = {};
    for (const Config::CoinCompetitionReward& prize : Sheets().CoinCompetitionRewardList)
        track.Add({prize.Id, prize.Score, ResData::FromLists(prize.RewardId, prize.RewardNum)});
}

// What is reached but not claimed is owed as it is promised now.
void CoinCompetitionModel::FollowSheets() {
    StorageCoinCompetition& record = Storage();
    std::vector<int> waiting;
    for (const auto& [id, isReached] : record.collectRewardsLevelList)
        if (!record.reward.ContainsKey(id)) waiting.push_back(id);
    std::map<int, ResList> prizes;
    for (const RewardTrack::Step& prize : track.Steps()) prizes[prize.id] = prize.rewards;
    Uncollected::Follow(record.unCollectRewards, waiting, prizes);
}

// New sheets may ask for less than the player has already.
void CoinCompetitionModel::OnScheduled() {
    if (!HasTimeLeft()) return;
    if (!IsExchangeAll()) Storage().isShowEndView = false;  // the run may have been prolonged
    NoteReached();
}

// --- The prizes

// The end claims what is reached.
bool CoinCompetitionModel::IsClaimed(int id) const {
    const StorageCoinCompetition& record = Storage();
    return record.reward.ContainsKey(id) || (HasEnded() && record.collectRewardsLevelList.ContainsKey(id));
}

const RewardTrack::Step* CoinCompetitionModel::GetCurrentReward() const {
    auto open = std::ranges::find_if(track.Steps(), [this](const auto& prize) { return !IsClaimed(prize.id); });
    return open == track.Steps().end() ? nullptr : &*open;
}

Progress CoinCompetitionModel::ToNextPrize() const {
    const RewardTrack::Step* next = GetCurrentReward();
    return next ? WayTo(*next) : Progress{.have = GetScore()};
}

Progress CoinCompetitionModel::WayTo(const RewardTrack::Step& prize) const {
    int before = 0;
    for (const RewardTrack::Step& other : track.Steps())
        if (other.id < prize.id) before = other.score;
    return {.have = GetScore() - before, .need = prize.score - before};
}

int CoinCompetitionModel::ShownPrize() const {
    const RewardTrack::Step* next = GetCurrentReward();
    const auto* row = next ? Sheets().CoinCompetitionRewardList.Find(next->id) : nullptr;
    return row && std::ranges::count(row->RewardId, row->RewardShowIndex) > 0 ? int{row->RewardShowIndex} : 0;
}

bool CoinCompetitionModel::IsCanClaim() const {
    const RewardTrack::Step* prize = GetCurrentReward();
    return IsRunning() && prize && prize->score <= GetScore();
}

// --- Playing

void CoinCompetitionModel::AddScore(int score) {
    if (!IsRunning()) return;
    Storage().totalScore += score;
    NoteReached();
}

void CoinCompetitionModel::NoteReached() {
    StorageCoinCompetition& record = Storage();
    for (const RewardTrack::Step& prize : track.Steps()) {
        if (prize.score > record.totalScore || record.collectRewardsLevelList.ContainsKey(prize.id)) continue;
        record.collectRewardsLevelList.Add(prize.id, true);
        Uncollected::Add(record.unCollectRewards, prize.rewards);
        SeenWindows::Forget(UINameConst::UICoinCompetitionMain);
    }
}

void CoinCompetitionModel::Claim(Callback<> shown) {
    if (!IsCanClaim()) return;
    const RewardTrack::Step prize = *GetCurrentReward();
    StorageCoinCompetition& record = Storage();
    record.curIndex = prize.id;
    record.reward.Add(prize.id, true);
    Uncollected::Remove(record.unCollectRewards, prize.rewards);

    bool isExtra = IsExtra(prize);
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.SendGameEvent(
        isExtra ? Protocol::GAME_EVENT_GOLDCWARS_MISSION_CHALLENGE : Protocol::GAME_EVENT_GOLDCWARS_MISSION_NORMAL,
        std::to_string(prize.id));
    analytics.SendMergeEvent(prize.rewards, isExtra ? Protocol::MERGE_CHANGE_REASON_MISSION_CHALLENGE
                                                    : Protocol::MERGE_CHANGE_REASON_MISSION_NORMAL);
    const ItemChangeReasonArgs reason(isExtra ? Protocol::ITEM_CHANGE_REASON_MISSION_CHALLENGE
                                              : Protocol::ITEM_CHANGE_REASON_MISSION_NORMAL);
    auto* window = CommonRewardManager::Instance().PopCommonReward(prize.rewards, Grant::Now, reason, std::move(shown));
    if (window && !isExtra) window->ShowInPassing();  // the last one always has its box
}

ResList CoinCompetitionModel::Settle(StorageCoinCompetition& record) {
    for (const auto& [id, isReached] : record.collectRewardsLevelList) record.reward.Set(id, true);
    ResList unclaimed = Uncollected::TakeAll(record.unCollectRewards);
    // Unlike those of a claim, these items are not reported as a change of the board.
    for (const ResData& reward : unclaimed)
        if (!UserData::IsResource(reward.id))
            GameBIManager::Instance().SendMergeEvent(
                {.MergeEventType = Protocol::MERGE_CHANGE_REASON_MISSION_NORMAL, .itemAId = reward.id});
    return unclaimed;
}

// --- Windows

bool CoinCompetitionModel::HasNews() const {
    return Phase() == EventPhase::Preview ? !Storage().isShowPreheat : IsCanClaim();
}

void CoinCompetitionModel::Open() {
    bool hasStarted = Storage().isShowStartView;
    UIManager::Instance().OpenHomeWindow(hasStarted ? UINameConst::UICoinCompetitionMain
                                                    : UINameConst::UICoinCompetitionStart);
}

bool CoinCompetitionModel::CanShowUI() {
    if (Phase() == EventPhase::Preview) return PopUpDaily(Preheating, UINameConst::UICoinCompetitionStart);
    if (!IsRunning() || IsExchangeAll()) return false;
    return PopUpDaily(coolTimeKey, Storage().isShowStartView ? UINameConst::UICoinCompetitionMain
                                                             : UINameConst::UICoinCompetitionStart);
}

bool CoinCompetitionModel::SayGoodbye() {
    return HasEnded() && Storage().isShowStartView &&
           PopUpOnce(Storage().isShowEndView, UINameConst::UICoinCompetitionMain);
}

void CoinCompetitionModel::Clear() {
    RestartRun();
    ForgetDailyPopUp(Preheating);
    ForgetDailyPopUp(coolTimeKey);
    // The game asks for a like again, too.
    ForgetDailyPopUp(UIPopupLikeUsController::coolTimeKey);
    SavedHome().likeUsFinish = false;
}

}
