#include "events/kit/ranks/CommonLeaderBoardUtils.h"

#include <algorithm>
#include <limits>

#include "common/text/Texts.h"
#include "common/time/TimeTexts.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/kit/ranks/LeaderBoardMemory.h"
#include "events/kit/ranks/LeaderBoardModel.h"
#include "liveops/schedule/ActivityManager.h"
#include "liveops/schedule/ActivityResHotUpdate.h"
#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "protocol/leaderboard_common.pb.h"
#include "sdk/api/APIManager.h"

namespace Game {
namespace {

using Boards = CommonLeaderBoardUtils;
using BoardRequest = LeaderBoardModel::RequestType;

constexpr uint64_t updateInterval = 10'000;  // milliseconds
constexpr int EnterAttempts = 10;
constexpr double PauseAfterFailure = 30;      // seconds
constexpr int64_t Patience = 24 * 3'600'000;  // milliseconds

int64_t TimeUntil(int64_t time) {
    return std::max<int64_t>(time - APIManager::Now(), 0);
}

// The end of one exchange, which both its callback and its task hear.
struct ExchangeEnd {
    Boards::Done done;
    TaskSource<bool> source = {};

    Task<bool> operator()(bool success) const {
        Guarded("a leader board's callback", [&] { done(success); });
        source.Complete(success);
        return source.GetTask();
    }
};

LeaderBoardPost PostOf(Boards::Record record) {
    const CommonLeaderBoardModel* model = Boards::GetModelInstance(record);
    LeaderBoardPost post{.type = record->leaderBoardKeyWord,
                         .uniqueArgs = Boards::GetUniqueArgs(record),
                         .score = record->starCount,
                         .extraInfo = model ? model->CardOf(record) : std::string(),
                         .leadBoardLength = static_cast<uint32_t>(std::max<int>(record->maxPlayerCount, 0))};
    post.gloablData = LeaderBoardModel::WriteUniqueArgs(post.uniqueArgs);
    return post;
}

// The player gets the reward of the rank that they had last. Without this, a board that the server has lost would owe
// it for ever, and keep them from every later one.
void GiveUpBoard(Boards::Record record) {
    LeaderBoardMemory::Instance().lostBoards.insert(record);
    Boards::SortController(record).UpdateMyRank(record->lastRank > 0 ? record->lastRank : record->maxPlayerCount);
}

// Returns false, and leaves the record alone, unless the answer holds the board that was asked for.
bool TakeOverBoard(Boards::Record record, const LeaderBoardPost& post, const Protocol::LeaderboardListItem* item) {
    if (!item || !item->has_info() || !item->has_me()) return false;
    if (item->info().extra() != post.gloablData) {
        // The player is still on the board of an earlier run. A request to leave names only the type of board, so an
        // ended one that owes its reward never sends it: it might be the board that the server then gives up.
        if (!Boards::IsTimeOut(record)) LeaderBoardModel::Request(BoardRequest::Logout, post);
        return false;
    }
    const std::string& boardId = item->me().leaderboard_id();
    if (StringExtension::IsEmptyString(boardId)) return false;
    if (Boards::IsTimeOut(record) && Boards::IsInitFromServer(record) && boardId != record->leaderBoardId.Get()) {
        GiveUpBoard(record);  // They have left it to be paid, and the answer got lost. A new board ranks them anyhow.
        return true;
    }
    record->leaderBoardId = boardId;
    LeaderBoardMemory::Instance().StorageWeekInitStateDictionary[record->activityId] = true;
    if (const CommonLeaderBoardModel* model = Boards::GetModelInstance(record)) model->ShowRanking(record, *item);
    record->lastRank = Boards::SortController(record).MyRank();
    return true;
}

void AttemptToEnter(Boards::Record record, const Callback<>& callback, int attempt) {
    auto onResult = [record, callback, attempt](bool hasEntered) {
        Log::Info("{0}", hasEntered ? "新周期创建成功" : "新周期创建失败");
        if (!hasEntered && Boards::IsRankingOnItsWay(record)) return;  // a window has asked since, and shows the answer
        if (!hasEntered && attempt < EnterAttempts) {
            Log::Info("再次创建新周期");
            return AttemptToEnter(record, callback, attempt + 1);
        }
        Log::Info("新周期创建循环退出");
        if (hasEntered) return callback();
        LeaderBoardMemory::Instance().enterAgainAt = Clock::GameTime() + PauseAfterFailure;
    };
    Boards::ForceUpdateLeaderBoardFromServer(record, {Presence::Owner(), onResult});
}

// Returns true if the player is on the server's board, which now has to hear of the score.
bool AddBoardScore(Boards::Record record, int addCount, const Callback<>& enterBoardCall) {
    if (record->isFinish || Boards::IsTimeOut(record)) return false;
    record->starCount =
        static_cast<int>(std::min<int64_t>(int64_t{record->starCount} + addCount, std::numeric_limits<int>::max()));
    record->starUpdateTime = APIManager::Instance().GetServerTime();
    EventCommonLeaderBoardScoreChange.Raise(record);
    if (record->starCount < record->leastStarCount) return false;
    if (Boards::IsInitFromServer(record)) return true;
    Boards::EnterLeaderBoard(record, enterBoardCall);
    return false;
}

}

// ---- The record

int64_t CommonLeaderBoardUtils::GetStartTime(Record record) {
    return TimeUntil(record->startTime);
}

int64_t CommonLeaderBoardUtils::GetLeftTime(Record record) {
    return TimeUntil(record->endTime);
}

std::string CommonLeaderBoardUtils::GetLeftTimeText(Record record) {
    return CommonUtils::FormatLongToTimeStr(GetLeftTime(record));
}

bool CommonLeaderBoardUtils::IsInitFromServer(Record record) {
    return !StringExtension::IsEmptyString(record->leaderBoardId.Get());
}

bool CommonLeaderBoardUtils::IsStorageWeekInitFromServer(Record record) {
    const auto& states = LeaderBoardMemory::Instance().StorageWeekInitStateDictionary;
    auto state = states.find(record->activityId);
    return state != states.end() && state->second;
}

bool CommonLeaderBoardUtils::IsRankingOnItsWay(Record record) {
    return LeaderBoardMemory::Instance().awaitedRankings.contains(record);
}

bool CommonLeaderBoardUtils::HasFreshRanking(Record record) {
    const auto& times = LeaderBoardMemory::Instance().rankedAt;
    auto ranked = times.find(record);
    if (ranked == times.end() || record->starUpdateTime > ranked->second) return false;
    return APIManager::Instance().GetServerTime() - ranked->second < updateInterval;
}

bool CommonLeaderBoardUtils::HasFinalRanking(Record record) {
    const auto& ends = LeaderBoardMemory::Instance().finalRankings;
    auto end = ends.find(record);
    return end != ends.end() && end->second == record->endTime;
}

bool CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(Record record) {
    if (record->isFinish || !IsTimeOut(record)) return false;
    if (IsInitFromServer(record)) return true;
    const CommonLeaderBoardModel* model = record->starCount > 0 ? GetModelInstance(record) : nullptr;
    return model && model->JoinsLate();
}

bool CommonLeaderBoardUtils::HasWaitedForServer(Record record) {
    return APIManager::Instance().HasNetwork() && APIManager::Now() - record->endTime >= Patience;
}

bool CommonLeaderBoardUtils::IsResExist(Record record) {
    return ActivityResHotUpdate::CheckResExist({record->activityResList.begin(), record->activityResList.end()}) ||
           ActivityManager::Instance().IsActivityResourcesDownloaded(record->activityId);
}

CommonLeaderBoardModel* CommonLeaderBoardUtils::GetModelInstance(Record record) {
    return CommonLeaderBoardModel::Of(record);
}

ResList CommonLeaderBoardUtils::GetRewardsByRank(Record record, int rank) {
    CommonLeaderBoardModel* model = GetModelInstance(record);
    return model ? model->GetRewardsByRank(record, rank) : ResList();
}

CommonLeaderBoardPlayerSortController& CommonLeaderBoardUtils::SortController(Record record) {
    return LeaderBoardMemory::Instance().SortControllerPool.try_emplace(record, record).first->second;
}

// ---- Score

void CommonLeaderBoardUtils::CollectStar(Record record, int addCount, Callback<> enterBoardCall,
                                         Callback<> refreshBoardCall) {
    if (!AddBoardScore(record, addCount, enterBoardCall)) return;
    auto onRefreshed = [record, refreshBoardCall](bool isRefreshed) {
        if (isRefreshed) return refreshBoardCall();
        UploadLeaderBoardToServer(record, Unowned([refreshBoardCall](bool) { refreshBoardCall(); }));
    };
    TryUpdateLeaderBoardFromServer(record, Unowned(onRefreshed));
}

void CommonLeaderBoardUtils::CollectStarFishCulture(Record record, int addCount, Callback<> enterBoardCall,
                                                    Callback<> refreshBoardCall) {
    if (AddBoardScore(record, addCount, enterBoardCall))
        TryUpdateLeaderBoardFromServer(record, Unowned([refreshBoardCall](bool) { refreshBoardCall(); }));
}

// ---- The server

bool CommonLeaderBoardUtils::CanStoragePushToServer(Record record) {
    const CommonLeaderBoardModel* model = GetModelInstance(record);
    if (!model) return false;
    const LeaderBoardRecord waiting = model->GetFirstWeekCanGetReward();
    return !waiting || waiting == record;
}

OrderedMap<std::string, std::string> CommonLeaderBoardUtils::GetUniqueArgs(Record record) {
    const CommonLeaderBoardModel* model = GetModelInstance(record);
    return model ? model->UniqueArgs(record) : OrderedMap<std::string, std::string>();
}

void CommonLeaderBoardUtils::EnterLeaderBoard(Record newWeek, Callback<> callback) {
    if (!APIManager::Instance().HasNetwork() || !CanStoragePushToServer(newWeek)) return;
    // Each score asks for this, also while the server fails.
    if (IsRankingOnItsWay(newWeek) || Clock::GameTime() < LeaderBoardMemory::Instance().enterAgainAt) return;
    Log::Info("新周期创建并与后端通信");
    AttemptToEnter(newWeek, callback, 1);
}

Task<bool> CommonLeaderBoardUtils::ForceUpdateLeaderBoardFromServer(Record record, Done done) {
    const ExchangeEnd end{std::move(done)};
    // Nobody joins after the end, or a board whose reward was collected could be joined and collected again.
    const bool isOver = IsTimeOut(record);
    const CommonLeaderBoardModel* model = GetModelInstance(record);
    const bool mayJoin = model && record->starCount >= record->leastStarCount && (!isOver || model->JoinsLate());
    if (record->isFinish || !CanStoragePushToServer(record) || !(IsInitFromServer(record) || mayJoin))
        return end(false);

    LeaderBoardMemory& memory = LeaderBoardMemory::Instance();
    if (model->RankWithoutServer(record)) {
        if (isOver) memory.finalRankings[record] = record->endTime;
        return end(true);
    }
    if (!LeaderBoardModel::CanRequest()) return end(false);  // unasked, the server has not lost it
    const int ack = ++memory.ForceUpdateWeekValueAckDic[record];
    memory.awaitedRankings.insert(record);
    const LeaderBoardPost post = PostOf(record);
    const uint64_t askedAt = APIManager::Instance().GetServerTime();
    auto onAnswer = [record, post, ack, isOver, endTime = record->endTime.Get(), end, askedAt](
                        bool, BoardRequest, const Protocol::LeaderboardListItem* item) {
        LeaderBoardMemory& memory = LeaderBoardMemory::Instance();
        const bool isLatest = memory.ForceUpdateWeekValueAckDic[record] == ack;
        if (isLatest) memory.awaitedRankings.erase(record);
        const bool isTaken = isLatest && TakeOverBoard(record, post, item);
        if (isTaken) memory.rankedAt[record] = askedAt;
        const bool isLost = isLatest && !isTaken && isOver && HasWaitedForServer(record);
        if (isLost) GiveUpBoard(record);
        if (isOver && (isTaken || isLost)) memory.finalRankings[record] = endTime;
        end(isTaken || isLost);
    };
    LeaderBoardModel::Request(BoardRequest::CreateOrGet, post, {Presence::Owner(), onAnswer});
    return end.source.GetTask();
}

Task<bool> CommonLeaderBoardUtils::TryUpdateLeaderBoardFromServer(Record record, Done done) {
    uint64_t& lastTime = LeaderBoardMemory::Instance()._lastUpdateWeekValueTime[record->leaderBoardKeyWord.Get()];
    const uint64_t now = APIManager::Instance().GetServerTime();
    if (now - lastTime < updateInterval) return ExchangeEnd{std::move(done)}(false);
    lastTime = now;
    return ForceUpdateLeaderBoardFromServer(record, std::move(done));
}

Task<bool> CommonLeaderBoardUtils::UploadLeaderBoardToServer(Record record, Done done) {
    const ExchangeEnd end{std::move(done)};
    if (!CanStoragePushToServer(record) || !IsInitFromServer(record)) return end(false);
    if (GetModelInstance(record)->RankWithoutServer(record)) return end(true);
    auto onAnswer = [end](bool success, BoardRequest, const Protocol::LeaderboardListItem*) { end(success); };
    LeaderBoardModel::Request(BoardRequest::Update, PostOf(record), {Presence::Owner(), onAnswer});
    return end.source.GetTask();
}

Task<bool> CommonLeaderBoardUtils::QuitLeaderBoardFromServer(Record record, Done done) {
    const ExchangeEnd end{std::move(done)};
    const CommonLeaderBoardModel* model = GetModelInstance(record);
    // The request names only the type of board, and could end another one in place of a lost one.
    if (LeaderBoardMemory::Instance().lostBoards.contains(record) || (model && model->RankWithoutServer(record)))
        return end(true);
    if (!CanStoragePushToServer(record) || !IsInitFromServer(record)) return end(false);
    auto onAnswer = [end](bool success, BoardRequest, const Protocol::LeaderboardListItem*) { end(success); };
    LeaderBoardModel::Request(BoardRequest::Logout, {.type = record->leaderBoardKeyWord},
                              {Presence::Owner(), onAnswer});
    return end.source.GetTask();
}

}
