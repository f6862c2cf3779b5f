#pragma once
// A speed race is a chain of races against four robots. Merges and orders bring score. Whoever finishes among the paid
// places wins a prize and moves on to the next race; whoever does not runs the same one again. Every third win opens a
// chest.
#include <optional>

#include "events/kit/model/Progress.h"
#include "events/kit/score/ScoreSources.h"
#include "events/racing/rounds/RaceModel.h"
#include "events/racing/rounds/RaceWithPlaces.h"
#include "events/racing/rounds/SpeedRaceEdition.h"
#include "events/racing/rounds/SpeedRaceLeaderBoard.h"
#include "platform/core/Math.h"
#include "platform/time/Routine.h"

namespace Game {

class SpeedRaceModel : public RaceModel<StorageBalloonRacing>, public RaceWithPlaces {
public:
    static constexpr int WinsPerChest = 3;

    const SpeedRaceEdition& Edition() const { return edition; }
    const SpeedRaceEvents& Events() const override { return edition.events; }
    const SpeedRaceSheets& Sheets() const { return edition.sheets(); }
    SpeedRaceLeaderBoard& LeaderBoard() { return leaderBoard; }

    // --- The race

    const SpeedRaceReward* CurRacing() const { return RowOf(Storage()); }  // null before the first join
    const SpeedRaceReward* NextRacing() const;                             // the race that a join would begin
    int NextRound() const;                                                 // its number, from 1
    std::optional<RaceStanding> Standing() const override;

    void JoinRacing();  // does nothing while a race runs or waits for its award
    ResData GetWinReward() const { return {edition.winResource, 1}; }
    ResList PrizeOf(int rank) const;        // of the current race, with the win's token
    std::optional<RaceResult> AwardRace();  // TakeResult with the win's token, which the box shows
    void GrantPrize(const ResList& prize) const;

    // --- Score

    void AddScore(const ScoreGain& gain);

    // --- Wins

    int GetCollectNum() const { return Storage().totalWinRewardNum - (HasWinWaiting() ? 1 : 0); }
    bool CanShowTotalWinReward() const { return GetCollectNum() >= WinsPerChest && GetCurrentTotalWinConfig(); }
    Progress WinsToNextChest() const { return {GetCollectNum(), WinsPerChest}; }
    const SpeedRaceTotalWinReward* GetCurrentTotalWinConfig() const { return ChestOf(Storage()); }  // may be null
    // Spends three wins, grants the chest and shows it. It does nothing unless the chest is due.
    void ClaimTotalWinReward(Callback<> shown);

    // --- Windows

    void TryOpenMain();  // the start window between races, else the main one
    void OpenSpeedRaceWinning();
    bool ShowRedPoint() const { return IsRunning() && !IsJoinRacing(); }
    bool CanShowJoinRacing();  // opens the start window once a day
    bool TimeCheckRacingEnding() override { return !ending.IsRunning() && RaceModel::TimeCheckRacingEnding(); }
    // Tells the result. The windows follow after `delay` seconds. Returns false if none waits for that.
    bool BeginEnding(double delay);

    // --- Debug options

    void DebugReset();
    void SetRobotScore(int index, int score);

protected:
    explicit SpeedRaceModel(const SpeedRaceEdition& edition);

private:
    using Record = StorageBalloonRacing;

    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(Record& record) override;
    RobotRace RaceOf(Record& record) const override;
    bool HasWon(Record& record) const override { return RowOf(record) && RaceModel::HasWon(record); }
    RaceResult Award(Record& record) override;
    void Announce(const RaceChange& change) override;
    bool OpenResult() override;

    const SpeedRaceReward* RowOf(const Record& record) const;
    void SetTotalWinCount(Record& record) const;
    const SpeedRaceTotalWinReward* ChestOf(const Record& record) const;
    ResList TakeChest(Record& record) const;
    void ChangeCurrentTotalWinConfig(Record& record) const;
    void ReportPrize(const ResList& prize) const;

    const SpeedRaceEdition edition;
    SpeedRaceLeaderBoard leaderBoard;
    RoutineHandle ending;
};

}
