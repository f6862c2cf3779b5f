#include "events/ranked/RankedModel.h"

#include <algorithm>
#include <cstdint>
#include <map>
#include <string>

#include "events/kit/guides/EventGuide.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/Uncollected.h"
#include "events/kit/views/EventIcon.h"
#include "events/ranked/RankedStart.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/scene/Node.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/popups/Unasked.h"
#include "ui/windows/UIManager.h"

namespace Game {

RankedModel::RankedModel(const RankedEdition& edition)
    : EventModel(edition.info, edition.leaderBoard.weeks), edition(edition), leaderBoard(edition.leaderBoard) {}

// --- The run

void RankedModel::OnRunBegins(Record& record) {
    int group = PlayerGroup(/*withoutSegment=*/0);
    record.groupId = group > 0 ? group : RankedSheets::CommonGroup;
    RemoveBoardItems();  // of the last run
}

// What is reached but not collected pays what is promised now. Other scores take no level away and pay none twice.
void RankedModel::FollowSheets() {
    Record& record = Storage();
    const RewardTrack levels = Levels();
    std::map<int, ResList> prizes;
    for (const RewardTrack::Step& level : levels.Steps()) prizes[level.id] = level.rewards;
    Uncollected::Follow(record.unCollectRewards, record.unCollectLevels.Copy(), prizes);
    // A cat that another version has saved may lack the index. The board beside it then names no window.
    const bool mayLackIndex = record.leaderBoardStorage->mainPopupAssetPath.empty();
    if (record.curIndex == 0 && mayLackIndex) record.curIndex = levels.Reached(record.lastScore);
    if (HasTimeLeft()) NoteReached();
}

void RankedModel::OnScheduled() {
    const RankedSheets& sheets = edition.sheets();
    LeaderBoardSetup setup(*this, sheets.LeaderBoardRewardList);
    setup.maxPlayerCount = sheets.GlobalList[0].MaxPlayerCount;
    setup.leastStarCount = sheets.GlobalList[0].LeastEnterBoardScore;
    setup.initStartCount = Storage().totalScore;
    leaderBoard.BeginRun(setup);
}

ResList RankedModel::Settle(Record& record) {
    // They would be of no use on the main board. Those of the run of now are none of an older one's business.
    if (ActivityId.empty() || record.activityId.Get() == ActivityId) RemoveLateItems();
    return TakeUncollected(record);
}

void RankedModel::RemoveBoardItems() const {
    MergeManager::Instance().RemoveAllItemByType(edition.boardItem, MergeBoardEnum::Main);
}

// Without a run in the schedule, the saved ones tell whether one may still go on.
void RankedModel::RemoveLateItems() const {
    const auto& runs = SavedHome().*edition.leaderBoard.weeks;
    const bool isOver =
        ActivityId.empty()
            ? std::ranges::none_of(runs, [](const auto& run) { return run.value && run.value->endTime > Now(); })
            : HasEnded();
    if (IsUnlocked() && isOver && IsEndCertain()) RemoveBoardItems();
}

bool RankedModel::IsStillNeeded(const Record& record) const {
    LeaderBoardRecord board = leaderBoard.GetLeaderBoardStorage(record.activityId);
    return board && CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(board);
}

// --- The ladder

int RankedModel::LevelsDone() const {
    return std::max(Storage().curIndex.Get(), 0) + UncollectedLevels();
}

RewardTrack RankedModel::Levels() const {
    const int total = Storage().totalScore, done = LevelsDone();
    RewardTrack planned = edition.sheets().LevelsOf(Storage().groupId);
    if (planned.Reached(total) >= done) return planned;
    RewardTrack levels;
    int before = 0;
    for (RewardTrack::Step level : planned.Steps()) {
        if (level.id <= done && level.score > total) level.score = before;
        before = level.score;
        levels.Add(std::move(level));
    }
    return levels;
}

void RankedModel::AddScore(const ScoreGain& gain) {
    Record& record = Storage();
    record.totalScore = static_cast<int>(std::min<int64_t>(int64_t{record.totalScore} + gain.points, INT32_MAX));
    NoteReached();
    if (LeaderBoardRecord board = Board()) CommonLeaderBoardUtils::CollectStarFishCulture(board, gain.points);
    ShowGain(gain);
}

void RankedModel::NoteReached() {
    Record& record = Storage();
    const RewardTrack levels = Levels();
    const int reached = levels.Reached(record.totalScore);
    for (int i = LevelsDone(); i < reached; ++i) {
        const RewardTrack::Step& level = levels.Steps()[static_cast<size_t>(i)];
        record.unCollectLevels.Add(level.id);
        Uncollected::Add(record.unCollectRewards, level.rewards);
    }
}

// The tokens fly to the icon, and what the levels pay flies on from there.
void RankedModel::ShowGain(const ScoreGain& gain) {
    Ref<Node> icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(edition.entries.board);
    const bool isInSight = icon && icon->IsActive();
    if (!isInSight && !edition.isNewsOnly) return FlyScore(gain, edition.entries.board, edition.entries.home);
    auto showPrize = [icon, isInSight, from = gain.from, prize = PaidPrize(Collect(), edition.info.endReason)] {
        if (isInSight && icon)
            prize.FlyFrom(icon->Position());
        else if (from)
            prize.FlyFrom(*from);
    };
    if (gain.from)
        EventIcon::FlyTokens(edition.entries.board, gain.points, *gain.from, {this, showPrize});
    else
        showPrize();
}

ResList RankedModel::Collect() {
    ResList prize = TakeUncollected(Storage());
    Storage().isManualActivity = Levels().Next(Storage().totalScore) == nullptr;
    return prize;
}

ResList RankedModel::TakeUncollected(Record& record) const {
    ResList prize;
    for (int level : record.unCollectLevels) ReportLevel(level);
    for (const auto& [id, count] : record.unCollectRewards)
        if (count > 0) prize.push_back({id, count});
    GameBIManager::Instance().SendMergeEvent(prize, edition.analytics.items);
    record.curIndex += static_cast<int>(record.unCollectLevels.Count());
    record.lastScore = record.totalScore;
    record.unCollectLevels.Clear();
    record.unCollectRewards.Clear();
    return prize;
}

void RankedModel::ReportLevel(int level) const {
    GameBIManager::Instance().SendGameEvent(edition.analytics.level, std::to_string(level));
}

// --- For the icons

int RankedModel::NextPrize() const {
    return edition.sheets().ShownPrizeOf(Storage().groupId, Levels().Reached(Storage().totalScore) + 1);
}

int RankedModel::MyRank() const {
    LeaderBoardRecord board = Board();
    bool hasRank = board && !board->isFinish && CommonLeaderBoardUtils::IsInitFromServer(board);
    return hasRank ? CommonLeaderBoardUtils::SortController(board).MyRank() : 0;
}

// --- Windows

bool RankedModel::CanShowStart() {
    if (!IsRunning() || SceneFsm::Current() == StatusType::Game) return false;
    return PopUpOnce(Storage().isPreOpen, [this] {
        return UIManager::OpenAt<RankedStart>(edition.windows.start, {.then = {this, &RankedModel::LeadOn}}) != nullptr;
    });
}

// The first time, the player learns where the event's icon is, and goes on from there.
void RankedModel::LeadOn() {
    const auto& lesson = edition.lessons.start;
    if (!lesson || !IntroduceEntry(edition.entries.home, *lesson)) OpenMain();
}

void RankedModel::IntroduceRanks() {
    const RankedEdition::Lessons& lessons = edition.lessons;
    if (MyRank() == 0 || !SceneFsm::IsAtHome() || !MayOpen(Unasked::News)) return;
    if (IntroduceEntry(edition.entries.home, lessons.ranksAtHome))
        GuideSubSystem::Instance().SaveStorage(lessons.ranksOnBoard);
}

void RankedModel::OpenMain() {
    if (!IsRunning()) return;
    Storage().isPreOpen = true;  // whoever has seen the prizes needs no announcement any more
    UIManager::Instance().OpenHomeWindow(edition.windows.main);
}

}
