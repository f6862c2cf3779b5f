#pragma once
// The leader board of one kind of event. It keeps a record for each run, and pays the reward of the final rank.
//
//   CommonLeaderBoardModel ranks{{.keyWord = "BalloonRacingLeaderBoard",       // a member of the event's model
//                                 .window = UINameConst::UIBalloonRacingLeaderBoardMain,
//                                 .storage = &StorageHome::balloonRacingLeaderBoard,
//                                 .reason = Protocol::ITEM_CHANGE_REASON_RACE_LEADER_BOARD_GET,
//                                 .finishEvent = Protocol::GAME_EVENT_RACE_LEADER_BOARD}};
//
//   ranks.AddWindow(feature, event);                                           // once, where the event joins the game
//
//   LeaderBoardSetup setup(*this, sheets.LeaderBoardRewardList);               // whenever the event gets its run
//   setup.maxPlayerCount = ...
//   ranks.BeginRun(setup);
//
// The event passes its score to CommonLeaderBoardUtils::CollectStar and gives CanShowUnCollectRewardsUI to the pop-up
// queue. events/ranked/RankedModel.cpp does all that.
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "events/kit/ranks/CommonLeaderBoardUtils.h"
#include "events/kit/ranks/LeaderBoardSheets.h"
#include "framework/Presence.h"
#include "platform/time/Routine.h"

namespace Protocol {
class LeaderboardListItem;
enum GameEventType : int;
enum MergeEventType : int;
enum ItemChangeReason : int;
}
namespace Sdk {
class StorageHome;
}

namespace Game {

class ActivityEntityBase;
class TimedEvent;
class UIWindow;
enum class GuideTriggerPosition : int;

using LeaderBoardRecords = StorageDictionary<std::string, StorageCommonLeaderBoard>;  // by activity id
using RankedWeeks = StorageDictionary<std::string, StorageCatSwimming>;               // the same

struct LeaderBoardKind {
    std::string_view keyWord;                            // the board's type on the server
    std::string_view window = {};                        // the path of its view
    LeaderBoardRecords StorageHome::*storage = nullptr;  // where its records lie,
    RankedWeeks StorageHome::*weeks = nullptr;           // or the event's own records that hold them
    Protocol::ItemChangeReason reason;
    Protocol::GameEventType finishEvent;
    // Whoever has scored but never reached the server during the run still gets a place after its end. Only for a board
    // whose record cannot be made again then: nobody may join, collect and join once more.
    bool joinsLate = false;
    std::string_view version = {};  // players of one version meet on a board; empty where it has none
    std::optional<Protocol::MergeEventType> itemEvent =
        {};                                           // tells analytics of items that it pays; of coins by default
    std::optional<GuideTriggerPosition> lesson = {};  // explains the window, once the player has a place
};

// The values of a new record.
struct LeaderBoardSetup {
    LeaderBoardSetup() = default;
    // Takes the id, times and files of the event's run.
    LeaderBoardSetup(const ActivityEntityBase& event, std::span<const LeaderBoardRewardRow> rewards);

    std::string activityId;
    std::string jsonRewardConfig;  // a list of LeaderBoardRewardRow
    int64_t startTime = 0, endTime = 0;
    int maxPlayerCount = 0;
    std::vector<std::string> resMd5List;
    int leastStarCount = 0;
    std::string auxItemAssetPath, taskEntranceAssetPath;
    int collectItemResourceId = 0;  // whose icon marks the score; 0 keeps the view's own
    int initStartCount = 0;         // the event's own count of the score, if it has one
    OrderedMap<std::string, std::string> rankArgs;
};

class CommonLeaderBoardModel : public Object {
public:
    explicit CommonLeaderBoardModel(const LeaderBoardKind& kind);          // registers the model under its keyword
    static CommonLeaderBoardModel* GetInstance(std::string_view keyWord);  // logs and returns null if there is none
    // The same for the model of a record. A saved one may lack its keyword, and gets it here.
    static CommonLeaderBoardModel* Of(const LeaderBoardRecord& record);

    std::string_view LeadBoardKeyWord() const { return kind.keyWord; }
    Protocol::ItemChangeReason GetItemChangeReason() const { return kind.reason; }
    Protocol::GameEventType LeaderBoardFinishGameEventType() const { return kind.finishEvent; }
    bool JoinsLate() const { return kind.joinsLate; }
    std::optional<GuideTriggerPosition> Lesson() const { return kind.lesson; }

    // Registers the board's window. Its pictures are unpacked in the background while the event runs.
    void AddWindow(Feature& feature, TimedEvent& event) const;

    // --- Records. The searches return null if there is no such record.

    virtual std::vector<LeaderBoardRecord> Records() const;
    virtual LeaderBoardRecord GetLeaderBoardStorage(const std::string& activityId) const;
    LeaderBoardRecord GetFirstWeekCanGetReward() const;
    bool Holds(const LeaderBoardRecord& record) const;  // whether it lies in the save
    // Joined and running, and no other waits for its collection. The newest one, if the run before was broken off.
    LeaderBoardRecord GetActiveLeaderBoard() const;
    // Creates the board of a run, or updates it, and fetches the ranking anew.
    void BeginRun(const LeaderBoardSetup& setup);
    // The same without fetching. A record that exists only takes over the files, the rewards, the times, the threshold,
    // the icon, and a higher score while it runs.
    virtual void CreateStorage(const LeaderBoardSetup& setup);
    // The files that the window needs, as the schedule lists them. They may change with an update of the game.
    static void NoteFiles(const LeaderBoardRecord& record, const std::vector<std::string>& entries);
    // Deletes the record if it has ended and owes nothing. One that lies in an event's own record goes with that.
    bool TryRelease(LeaderBoardRecord record);
    void ForgetRecords();  // for the debug options

    // --- The window and the reward

    virtual std::string WindowOf(const LeaderBoardRecord& record) const;
    // Fetches the ranking if that is due, and opens the window. Returns null if that fails.
    virtual UIWindow* OpenMainPopup(const LeaderBoardRecord& record);
    // For the pop-up queue: fetches the final ranking of a board that has ended, then opens its window. If the answer
    // takes too long, the player goes on, and the window waits for a free screen.
    bool CanShowUnCollectRewardsUI();
    // Runs after each look at the schedule. It pays the boards that ended days ago, without their windows, and joins
    // those that could not be joined when the player had the score.
    static void CatchUp();
    // Whether this model has to fetch the bundles of an ended board, because the schedule no longer does.
    virtual bool CanDownloadRes(const LeaderBoardRecord& record) const;
    virtual ResList GetRewardsByRank(const LeaderBoardRecord& record, int rank) const;

    // Makes sure of the final rank, leaves the server's board, then pays and finishes the record in one step. Calls
    // `onShown` when the reward has been shown. If the server fails, nothing changes and the player can try again.
    void CollectReward(const LeaderBoardRecord& record, Callback<> onShown);

    // --- What the server and the ranking are told. An event whose boards have a form of their own overrides these.

    virtual OrderedMap<std::string, std::string> UniqueArgs(const LeaderBoardRecord& record) const;
    virtual std::string CardOf(const LeaderBoardRecord& record) const;  // of the player
    virtual void ShowRanking(const LeaderBoardRecord& record, const Protocol::LeaderboardListItem& list) const;
    // Returns true for a board that no server knows, and brings its ranking up to date.
    virtual bool RankWithoutServer(const LeaderBoardRecord& /*record*/) const { return false; }

protected:
    // The board has paid. It stays until the next run begins: if the server prolongs this one, it must not pay again.
    virtual void Finish(const LeaderBoardRecord& record) { record->isFinish = true; }
    // Tells analytics that a board has been finished. What it pays is granted right afterwards.
    virtual void ReportFinish(const LeaderBoardRecord& record, int rank, const ResList& rewards) const;
    // A small prize flies to the counters while the window closes. That takes longer than a change of scene.
    virtual bool StaysWithPrize() const { return true; }
    virtual LeaderBoardRecord AddRecord(const std::string& activityId);
    virtual void DeleteRecord(const LeaderBoardRecord& record);

private:
    void RegisterModel();
    void InitFromServerData();
    void FetchRanking();  // of the active board, if it is missing
    void SettleOldBoard();
    void Settle(const LeaderBoardRecord& record);
    Routine HoldNews(LeaderBoardRecord record) const;
    void PullRes(const LeaderBoardRecord& record) const;
    void QuitAndPay(const LeaderBoardRecord& record, const Callback<>& onShown);
    void Pay(const LeaderBoardRecord& record, const Callback<>& onShown);

    const LeaderBoardKind kind;
    OfPlayer<bool> isCollecting;
    OfPlayer<bool> isAwaitingEnd;      // the final ranking, whose answer opens the window
    OfPlayer<std::string> askedFiles;  // the run whose window was not on the device
    mutable std::string parsedRewardText;
    mutable std::vector<LeaderBoardRewardRow> rewardRows;  // of that text
};

}
