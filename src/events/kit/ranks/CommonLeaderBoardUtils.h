#pragma once
// Answers questions about the record of a leader board, and keeps it in step with the server. An event needs one call:
//
//   if (auto record = ranks.GetLeaderBoardStorage(ActivityId)) CommonLeaderBoardUtils::CollectStar(record, score);
//
// No record may be null. While one board of a model waits for its reward to be collected, the model's other boards do
// not talk to the server. If the server has not returned that one within a day, the player's last rank is paid.
#include <cstdint>
#include <string>

#include "common/events/Event.h"
#include "events/kit/ranks/CommonLeaderBoardPlayerSortController.h"
#include "platform/data/OrderedMap.h"
#include "platform/time/Task.h"
#include "sdk/storage/records/LeaderBoards.h"

namespace Game {

class CommonLeaderBoardModel;

// It is raised at once when a record's score has grown.
inline constexpr Event<const LeaderBoardRecord&> EventCommonLeaderBoardScoreChange{"CommonLeaderBoardScoreChange"};

class CommonLeaderBoardUtils {
public:
    using Record = const LeaderBoardRecord&;

    // --- The record. Times are milliseconds from now, never negative.

    static int64_t GetStartTime(Record record);
    static int64_t GetLeftTime(Record record);
    static std::string GetLeftTimeText(Record record);
    static bool IsTimeOut(Record record) { return GetLeftTime(record) < 1; }
    // A board that has paid is over, even if its run is prolonged.
    static bool IsActive(Record record) {
        return !record->isFinish && GetStartTime(record) < 1 && GetLeftTime(record) > 0;
    }
    static bool IsInitFromServer(Record record);             // The player has joined a board on the server.
    static bool IsStorageWeekInitFromServer(Record record);  // Its ranking has arrived since the event was set up.
    static bool IsRankingOnItsWay(Record record);            // It has been asked for, and no answer has come yet.
    static bool HasFreshRanking(Record record);  // less than ten seconds old, and the player has not scored since
    static bool HasFinalRanking(Record record);  // It was fetched after the end.
    static bool CanStorageCommonLeaderBoardGetReward(Record record);
    // The board has been over for a day, and the device is online: a server that still refuses it never returns it.
    static bool HasWaitedForServer(Record record);
    static bool IsResExist(Record record);  // Its window's bundles are on the device.

    static CommonLeaderBoardModel* GetModelInstance(Record record);  // logs and returns null if there is none
    static ResList GetRewardsByRank(Record record, int rank);
    static CommonLeaderBoardPlayerSortController& SortController(Record record);

    // --- Score

    // Adds score unless the board has ended. From the threshold on, it joins the server's board and calls
    // `enterBoardCall`; afterwards it refreshes the ranking, or only uploads, and calls `refreshBoardCall`.
    static void CollectStar(Record record, int addCount, Callback<> enterBoardCall = {},
                            Callback<> refreshBoardCall = {});
    // The same without the upload between two refreshes.
    static void CollectStarFishCulture(Record record, int addCount, Callback<> enterBoardCall = {},
                                       Callback<> refreshBoardCall = {});

    // --- The server. Each exchange gives its success to `done` and to the task; a refused one does so inside the call.
    // An answer that comes after the player has left is heard by nobody.

    using Done = Callback<bool>;
    // Tries up to ten times, while the player goes on. After that, CommonLeaderBoardModel::CatchUp tries.
    static void EnterLeaderBoard(Record newWeek, Callback<> callback = {});
    // Posts the score and takes over the ranking. Only the answer to the latest call for a record counts.
    static Task<bool> ForceUpdateLeaderBoardFromServer(Record record, Done done = {});
    // The same, at most once in ten seconds for each kind of board.
    static Task<bool> TryUpdateLeaderBoardFromServer(Record record, Done done = {});
    static Task<bool> UploadLeaderBoardToServer(Record record, Done done = {});
    static Task<bool> QuitLeaderBoardFromServer(Record record, Done done = {});

    static bool CanStoragePushToServer(Record record);
    static OrderedMap<std::string, std::string> GetUniqueArgs(Record record);
};

}
