#include "events/kit/ranks/CommonLeaderBoardModel.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "common/text/Texts.h"
#include "config/RewardLimit.h"
#include "events/kit/model/EndNews.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/ranks/LeaderBoardMemory.h"
#include "events/kit/ranks/UICommonLeaderBoardMainController.h"
#include "events/kit/views/EventViewCache.h"
#include "events/kit/views/EventWindow.h"
#include "framework/Feature.h"
#include "framework/Presence.h"
#include "framework/Registry.h"
#include "framework/SceneHooks.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FreeFlights.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Clock.h"
#include "platform/data/Json.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/leaderboard_common.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/PlayersWindow.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/WindowTurn.h"

namespace Game {
namespace {

constexpr float FinalRankingWaitSeconds = 5, QuitWaitSeconds = 30;

// Returns the board that lies in an event's own record, or null before it has been set up.
LeaderBoardRecord BoardIn(const std::shared_ptr<StorageCatSwimming>& week) {
    if (!week || week->leaderBoardStorage->activityId.Get().empty()) return nullptr;
    return {week, &*week->leaderBoardStorage};
}

}

LeaderBoardSetup::LeaderBoardSetup(const ActivityEntityBase& event, std::span<const LeaderBoardRewardRow> rewards)
    : activityId(event.ActivityId),
      jsonRewardConfig(WriteJson(std::vector<LeaderBoardRewardRow>(rewards.begin(), rewards.end()))),
      startTime(static_cast<int64_t>(event.StartTime)),
      endTime(static_cast<int64_t>(event.EndTime)) {
    // While a model is being handed its row, it has not chosen its files yet.
    if (const auto* all = ActivityManager::Instance().GetActivityAllMd5List(activityId))
        resMd5List = event.GetNeedResList(activityId, *all);
}

CommonLeaderBoardModel::CommonLeaderBoardModel(const LeaderBoardKind& kind) : kind(kind) {
    RegisterModel();
    SceneHooks::Instance().loggedIn.Add(LoginStep::Other, {this, &CommonLeaderBoardModel::FetchRanking});
}

void CommonLeaderBoardModel::RegisterModel() {
    if (StringExtension::IsEmptyString(kind.keyWord)) return;
    Ref<CommonLeaderBoardModel>& known = LeaderBoardModels::Instance().LeaderBoardModelDic[std::string(kind.keyWord)];
    if (known) return Log::Error("重复注册排行榜模块 keyWord:{0}", kind.keyWord);
    known = this;
}

CommonLeaderBoardModel* CommonLeaderBoardModel::GetInstance(std::string_view keyWord) {
    const auto& models = LeaderBoardModels::Instance().LeaderBoardModelDic;
    if (auto found = models.find(keyWord); found != models.end() && found->second) return found->second.Get();
    Log::Error("未找到关键字{0}的排行榜模块", keyWord);
    return nullptr;
}

CommonLeaderBoardModel* CommonLeaderBoardModel::Of(const LeaderBoardRecord& record) {
    const auto& models = LeaderBoardModels::Instance().LeaderBoardModelDic;
    if (!models.contains(record->leaderBoardKeyWord.Get()))
        for (const auto& [keyWord, model] : models)
            if (model && model->Holds(record)) record->leaderBoardKeyWord = keyWord;
    return GetInstance(record->leaderBoardKeyWord.Get());
}

void CommonLeaderBoardModel::AddWindow(Feature& feature, TimedEvent& event) const {
    feature.Window<UICommonLeaderBoardMainController>(kind.window, [this] { return LeaderBoardArgs::Sample(*this); });
    feature.Add(PlayersWindow{std::string(kind.window)});
    feature.Add(EventWindowRow{std::string(kind.window), &event});
    feature.Add(EventViewRow{"Common/HeadIconNode", &event});
}

// ---- Records

std::vector<LeaderBoardRecord> CommonLeaderBoardModel::Records() const {
    std::vector<LeaderBoardRecord> records;
    const StorageHome& save = SavedHome();
    if (kind.storage)
        for (const auto& [activityId, record] : save.*kind.storage)
            if (record) records.push_back(record);
    if (kind.weeks)
        for (const auto& [activityId, week] : save.*kind.weeks)
            if (LeaderBoardRecord record = BoardIn(week)) records.push_back(record);
    return records;
}

LeaderBoardRecord CommonLeaderBoardModel::GetLeaderBoardStorage(const std::string& activityId) const {
    const StorageHome& save = SavedHome();
    return kind.weeks ? BoardIn((save.*kind.weeks).Get(activityId)) : (save.*kind.storage).Get(activityId);
}

bool CommonLeaderBoardModel::Holds(const LeaderBoardRecord& record) const {
    return std::ranges::count(Records(), record) > 0;
}

LeaderBoardRecord CommonLeaderBoardModel::AddRecord(const std::string& activityId) {
    StorageHome& save = SavedHome();
    if (kind.storage) return (save.*kind.storage).GetOrAdd(activityId);
    auto week = (save.*kind.weeks).GetOrAdd(activityId);
    return {week, &*week->leaderBoardStorage};
}

void CommonLeaderBoardModel::DeleteRecord(const LeaderBoardRecord& record) {
    if (kind.storage) (SavedHome().*kind.storage).Remove(record->activityId);
}

void CommonLeaderBoardModel::ForgetRecords() {
    if (kind.storage) (SavedHome().*kind.storage).Clear();
}

LeaderBoardRecord CommonLeaderBoardModel::GetFirstWeekCanGetReward() const {
    for (const LeaderBoardRecord& record : Records())
        if (CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(record)) return record;
    return nullptr;
}

LeaderBoardRecord CommonLeaderBoardModel::GetActiveLeaderBoard() const {
    if (GetFirstWeekCanGetReward()) return nullptr;
    for (const LeaderBoardRecord& record : std::views::reverse(Records()))
        if (CommonLeaderBoardUtils::IsInitFromServer(record) && CommonLeaderBoardUtils::IsActive(record)) return record;
    return nullptr;
}

void CommonLeaderBoardModel::BeginRun(const LeaderBoardSetup& setup) {
    InitFromServerData();
    CreateStorage(setup);
}

void CommonLeaderBoardModel::CreateStorage(const LeaderBoardSetup& setup) {
    LeaderBoardRecord record = GetLeaderBoardStorage(setup.activityId);
    if (!record) {
        // Boards that ended before the player joined would otherwise stay in the save for ever.
        for (const LeaderBoardRecord& old : Records()) TryRelease(old);

        record = AddRecord(setup.activityId);
        record->leaderBoardKeyWord = std::string(kind.keyWord);
        record->activityId = setup.activityId;
        record->isStart = true;
        record->starUpdateTime = APIManager::Instance().GetServerTime();
        record->maxPlayerCount = setup.maxPlayerCount;
        for (const auto& [key, value] : setup.rankArgs) record->rankArgs.TryAdd(key, value);
        record->auxItemAssetPath = setup.auxItemAssetPath;
        record->taskEntranceAssetPath = setup.taskEntranceAssetPath;
        record->mainPopupAssetPath = WindowOf(record);
        LeaderBoardMemory::Instance().StorageWeekInitStateDictionary[setup.activityId] = false;
    }
    NoteFiles(record, setup.resMd5List);
    record->jsonRewardConfig = setup.jsonRewardConfig;
    record->endTime = setup.endTime;
    record->startTime = setup.startTime;
    record->leastStarCount = setup.leastStarCount;
    record->collectItemResourceId = setup.collectItemResourceId;
    // The event may have gone on counting after an end that has been put off since.
    if (CommonLeaderBoardUtils::IsActive(record))
        record->starCount = std::max(record->starCount.Get(), setup.initStartCount);
}

void CommonLeaderBoardModel::NoteFiles(const LeaderBoardRecord& record, const std::vector<std::string>& entries) {
    if (record->activityResMd5List.Copy() == entries) return;
    record->activityResMd5List.Clear();
    record->activityResMd5List.AddRange(entries);
    record->activityResList.Clear();
    for (const std::string& entry : entries) record->activityResList.Add(ActivityResHotUpdate::GetFilePath(entry));
}

bool CommonLeaderBoardModel::TryRelease(LeaderBoardRecord record) {
    if (!CommonLeaderBoardUtils::IsTimeOut(record) ||
        CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(record))
        return false;
    const std::string& activityId = record->activityId;
    Log::Info("删除ActivityId = {0}排行榜数据", activityId);
    LeaderBoardMemory::Instance().StorageWeekInitStateDictionary.erase(activityId);
    DeleteRecord(record);
    return true;
}

// Marks all rankings as old, and fetches that of the active board in the next frame.
void CommonLeaderBoardModel::InitFromServerData() {
    auto& states = LeaderBoardMemory::Instance().StorageWeekInitStateDictionary;
    states.clear();
    for (const LeaderBoardRecord& record : Records()) states[record->activityId] = false;
    After(Presence::Owner(), 0, [this] { FetchRanking(); });
}

// Whoever has reached the threshold offline, or while an older board owed its reward, joins now.
void CommonLeaderBoardModel::FetchRanking() {
    using Board = CommonLeaderBoardUtils;
    for (const LeaderBoardRecord& record : std::views::reverse(Records())) {
        const bool takesPart = Board::IsInitFromServer(record) || record->starCount > 0;
        if (!takesPart || !Board::IsActive(record)) continue;
        const bool isMissing = !Board::IsStorageWeekInitFromServer(record) && !Board::IsRankingOnItsWay(record);
        if (isMissing) Board::ForceUpdateLeaderBoardFromServer(record);
        return;
    }
}

// ---- What the server and the ranking are told

OrderedMap<std::string, std::string> CommonLeaderBoardModel::UniqueArgs(const LeaderBoardRecord& record) const {
    OrderedMap<std::string, std::string> args;
    args.Add("ActivityId", record->activityId.Get());
    if (!kind.version.empty()) args.Add("Version", std::string(kind.version));
    for (const auto& [key, value] : record->rankArgs) args.Add(key, value);
    return args;
}

std::string CommonLeaderBoardModel::CardOf(const LeaderBoardRecord& record) const {
    CommonLeaderBoardPlayer::Card me = CommonLeaderBoardPlayer::Card::OfLocalPlayer(*record);
    if (kind.weeks) me.ViewState.reset();  // boards in an event's own record are older than it
    return me.ToJson();
}

void CommonLeaderBoardModel::ShowRanking(const LeaderBoardRecord& record,
                                         const Protocol::LeaderboardListItem& list) const {
    CommonLeaderBoardUtils::SortController(record).UpdateAllPlayerState(list);
    CommonLeaderBoardUtils::SortController(record).UpdateMe(list.me());
}

// ---- The window and the reward

std::string CommonLeaderBoardModel::WindowOf(const LeaderBoardRecord& /*record*/) const {
    return std::string(kind.window);
}

// Each answer gives made-up players new faces. A board in an event's own record asks only when there may be news.
UIWindow* CommonLeaderBoardModel::OpenMainPopup(const LeaderBoardRecord& record) {
    if (kind.storage || !CommonLeaderBoardUtils::HasFreshRanking(record))
        CommonLeaderBoardUtils::ForceUpdateLeaderBoardFromServer(record);
    return UIManager::OpenAt<UICommonLeaderBoardMainController>(WindowOf(record), {record});
}

bool CommonLeaderBoardModel::CanShowUnCollectRewardsUI() {
    if (!ActivityManager::Instance().HasFreshSchedule()) return false;  // the board's run may have been prolonged
    const LeaderBoardRecord record = GetFirstWeekCanGetReward();
    if (!record || !APIManager::Instance().HasNetwork()) return false;
    if (EndNews::IsOld(record->endTime)) return false;  // CatchUp pays it
    if (!CommonLeaderBoardUtils::IsResExist(record)) {
        // A window that never comes must not hold the reward back.
        const bool isAskedAgain = std::exchange(*askedFiles, record->activityId) == record->activityId;
        const bool isLost = isAskedAgain && CommonLeaderBoardUtils::HasWaitedForServer(record);
        if (isLost) Settle(record);
        if (!isLost && CanDownloadRes(record)) PullRes(record);
        return isLost;
    }
    if (CommonLeaderBoardUtils::HasFinalRanking(record)) {
        record->isUpdateFinalData = true;
        if (!OpenMainPopup(record)) CollectReward(record, {});
        return true;
    }
    if (std::exchange(*isAwaitingEnd, true)) return false;
    const int wait = WaitingManager::OpenWindow(FinalRankingWaitSeconds);
    auto onRanking = [this, wait](bool hasArrived) {
        *isAwaitingEnd = false;
        const bool isInTime = WaitingManager::End(wait);
        if (!hasArrived) return;
        if (isInTime) return void(CanShowUnCollectRewardsUI());
        WhenScreenIsFree({this, [this] { CanShowUnCollectRewardsUI(); }}, Unasked::Invitation);
    };
    CommonLeaderBoardUtils::ForceUpdateLeaderBoardFromServer(record, {Presence::Owner(), onRanking});
    return true;
}

void CommonLeaderBoardModel::CatchUp() {
    for (const auto& [keyWord, model] : LeaderBoardModels::Instance().LeaderBoardModelDic) {
        if (!model) continue;
        model->SettleOldBoard();
        model->FetchRanking();
    }
}

// Nobody studies the places of weeks ago, but the prize comes, and early enough for the list of all that is owed.
void CommonLeaderBoardModel::SettleOldBoard() {
    const LeaderBoardRecord record = GetFirstWeekCanGetReward();
    if (!record || !EndNews::IsOld(record->endTime)) return;
    // The run may have been prolonged, or the device's clock be ahead.
    if (!ActivityManager::Instance().HasFreshSchedule() || !APIManager::Instance().IsTimeCertain()) return;
    if (UIManager::Instance().GetOpenedWindowByPath(WindowOf(record))) return;  // its button pays
    if (!CommonLeaderBoardUtils::IsRankingOnItsWay(record)) Settle(record);
}

void CommonLeaderBoardModel::Settle(const LeaderBoardRecord& record) {
    auto collect = [this, record](bool hasArrived) {
        if (hasArrived) CollectReward(record, {});
    };
    CommonLeaderBoardUtils::ForceUpdateLeaderBoardFromServer(record, {Presence::Owner(), collect});
    Start(&AutoPopUpUIQueue::Instance(), HoldNews(record));
}

// What has been won comes before all that is new. But taps are free: nobody has asked for it.
Routine CommonLeaderBoardModel::HoldNews(LeaderBoardRecord record) const {
    const WindowTurn turn;
    const double end = Clock::RealTime() + FinalRankingWaitSeconds;
    while ((CommonLeaderBoardUtils::IsRankingOnItsWay(record) || *isCollecting) && Clock::RealTime() < end)
        co_await NextFrame();
}

bool CommonLeaderBoardModel::CanDownloadRes(const LeaderBoardRecord& record) const {
    return !ActivityManager::Instance().HasApplied(record->activityId);
}

void CommonLeaderBoardModel::PullRes(const LeaderBoardRecord& record) const {
    ActivityManager& manager = ActivityManager::Instance();
    const std::string& activityId = record->activityId;
    const std::vector<std::string> entries(record->activityResMd5List.begin(), record->activityResMd5List.end());
    manager.SetActivityAllResMd5Dict(activityId, entries);
    manager.UpdateActivityUsingResList(activityId, entries);
    manager.CheckSingleActivityResState(activityId);
    if (!manager.IsActivityResourcesDownloaded(activityId)) manager.TryPullSingleActivityRes(activityId);
}

ResList CommonLeaderBoardModel::GetRewardsByRank(const LeaderBoardRecord& record, int rank) const {
    if (const std::string& text = record->jsonRewardConfig; text != parsedRewardText) {
        parsedRewardText = text;
        const JsonReading reading{.anyCase = true, .dropBroken = true, .source = "the rewards of a leader board"};
        rewardRows.clear();
        if (!text.empty() && !ReadJson(text, rewardRows, reading)) rewardRows.clear();
        Config::RewardLimit::Apply(rewardRows);
    }
    return RewardsOfRank(rewardRows, rank);
}

void CommonLeaderBoardModel::CollectReward(const LeaderBoardRecord& record, Callback<> onShown) {
    if (!Presence::IsThere() || !CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(record)) return;
    // Whoever left the server's board now would have no place on it if the run has been prolonged.
    if (!ActivityManager::Instance().HasFreshSchedule()) return UIPopupHintTipsController::ShowNoConnection();
    if (std::exchange(*isCollecting, true)) return;
    if (CommonLeaderBoardUtils::HasFinalRanking(record)) return QuitAndPay(record, onShown);

    const int wait = WaitingManager::OpenWindow(FinalRankingWaitSeconds);
    auto onRanking = [this, record, onShown, wait](bool hasArrived) {
        WaitingManager::End(wait);
        *isCollecting = hasArrived;
        hasArrived ? QuitAndPay(record, onShown) : UIPopupHintTipsController::ShowNoConnection();
    };
    CommonLeaderBoardUtils::ForceUpdateLeaderBoardFromServer(record, {Presence::Owner(), onRanking});
}

void CommonLeaderBoardModel::QuitAndPay(const LeaderBoardRecord& record, const Callback<>& onShown) {
    const bool isAskedFor = UIManager::Instance().GetOpenedWindowByPath(WindowOf(record));
    const int wait = isAskedFor ? WaitingManager::OpenWindow(QuitWaitSeconds) : 0;
    auto onQuit = [this, record, onShown, wait](bool hasQuit) {
        WaitingManager::End(wait);
        *isCollecting = false;
        bool isSettled = hasQuit || CommonLeaderBoardUtils::HasWaitedForServer(record);
        if (!isSettled) return UIPopupHintTipsController::ShowNoConnection();
        if (!record->isFinish && Holds(record)) Pay(record, onShown);
    };
    CommonLeaderBoardUtils::QuitLeaderBoardFromServer(record, {Presence::Owner(), onQuit});
}

void CommonLeaderBoardModel::Pay(const LeaderBoardRecord& record, const Callback<>& onShown) {
    const int rank = CommonLeaderBoardUtils::SortController(record).MyRank();
    const ResList rewards = GetRewardsByRank(record, rank);
    Finish(record);
    FetchRanking();
    ReportFinish(record, rank, rewards);
    if (rewards.empty()) return onShown();
    for (const ResData& reward : rewards)
        if (!UserData::IsResource(reward.id))
            GameBIManager::Instance().SendMergeEvent(
                {.MergeEventType = kind.itemEvent.value_or(Protocol::MERGE_CHANGE_REASON_COINOVER_GET),
                 .itemAId = reward.id,
                 .isChange = false});
    const std::string window = WindowOf(record);
    const EventWindowRow* row = Registry<EventWindowRow>::Find(&EventWindowRow::path, window);
    if (row && !UIManager::Instance().GetOpenedWindowByPath(window)) {  // nobody would know what it is for
        UserData::Instance().AddRes(rewards, {kind.reason});
        return EndNews::AddPrizes(row->event->Info().key, WhatArrives(rewards), record->endTime);
    }
    // A few coins fly to their counter. What has none, such as a pack of cards, would come unseen.
    constexpr int podium = 3;
    const bool canFly = std::ranges::all_of(WhatArrives(rewards), [](const ResData& reward) {
        return CurrencyGroupManager::Instance().GetIconTransform(reward.id) != nullptr;
    });
    if (rank <= podium || !canFly || !StaysWithPrize())
        return void(CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Now, {kind.reason}, onShown));
    FreeFlights::Pay(rewards, {kind.reason});
    onShown();
}

void CommonLeaderBoardModel::ReportFinish(const LeaderBoardRecord& record, int rank, const ResList& /*rewards*/) const {
    GameBIManager::Instance().SendGameEvent(kind.finishEvent, record->leaderBoardId, std::to_string(rank),
                                            std::to_string(record->starCount));
}

}
