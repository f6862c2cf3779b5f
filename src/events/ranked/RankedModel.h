#pragma once
// A ranked event: for some days, score climbs a ladder whose levels pay prizes, and a leader board on the server ranks
// the player by the same score.
//
// A level that has been reached is noted as uncollected. It is paid when the player sees that: at once if the event's
// icon is on the board, else when they open the main window, and at the latest when the run is over. An event that
// needs no introduction always pays at once.
#include "events/kit/model/EventModel.h"
#include "events/kit/model/Progress.h"
#include "events/kit/score/ScoreSources.h"
#include "events/ranked/RankedEdition.h"
#include "sdk/storage/records/LeaderBoards.h"

namespace Game {

class RankedModel : public EventModel<StorageCatSwimming> {
public:
    const RankedEdition& Edition() const { return edition; }
    CommonLeaderBoardModel& LeaderBoard() { return leaderBoard; }
    LeaderBoardRecord Board() const { return leaderBoard.GetLeaderBoardStorage(ActivityId); }  // null without a run

    // --- The ladder

    // A level that the player has reached once stays reached, also if the sheets ask for more now.
    RewardTrack Levels() const;
    void AddScore(const ScoreGain& gain);
    int UncollectedLevels() const { return static_cast<int>(Storage().unCollectLevels.Count()); }
    int UncollectedPrizes() const { return static_cast<int>(Storage().unCollectRewards.Count()); }  // kinds of them
    // Marks the levels that have been reached as paid, and returns their prizes. Grant them in the same step.
    ResList Collect();

    // Takes the event's items off the main board that came between two runs, from a letter or an undone sale.
    void RemoveLateItems() const;

    // --- For the icons

    // The player has seen the main window, or needs no introduction.
    bool HasBegun() const { return IsRunning() && (edition.isNewsOnly || Storage().isShowStartView); }
    Progress ToNextLevel() const { return ProgressOn(Levels(), Storage().totalScore); }
    int NextPrize() const;
    int MyRank() const;  // 0 until the player is on the leader board

    // --- Windows

    bool CanShowStart();    // once in a run
    void IntroduceRanks();  // at the icon at home, if the player has entered the leader board and does not know it
    virtual void OpenMain();

protected:
    explicit RankedModel(const RankedEdition& edition);

    virtual void ReportLevel(int level) const;  // to analytics, when it is paid

private:
    using Record = StorageCatSwimming;

    std::string RecordKey(std::string_view runId) const override { return std::string(runId); }
    void OnRunBegins(Record& record) override;
    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(Record& record) override;
    bool IsStillNeeded(const Record& record) const override;

    void RemoveBoardItems() const;
    int LevelsDone() const;  // reached at any time, collected or not
    void NoteReached();
    void ShowGain(const ScoreGain& gain);
    void LeadOn();
    ResList TakeUncollected(Record& record) const;

    const RankedEdition edition;
    CommonLeaderBoardModel leaderBoard;
};

}
