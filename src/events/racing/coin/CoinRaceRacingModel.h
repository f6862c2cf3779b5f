#pragma once
// Lantern Dash: the player races four robots home, one race after another. Every coin that they earn is a step. Whoever
// finishes among the paid places wins a prize and moves on; whoever does not runs the same race again. After the last
// race only the leader board goes on, which counts all coins of the run.
//
// A race is running, then over (isDone), then settled (isAward).
#include <functional>
#include <optional>
#include <string_view>

#include "events/kit/model/EventModel.h"
#include "events/kit/model/Progress.h"
#include "events/kit/robots/RobotRace.h"
#include "events/racing/rounds/RaceChain.h"
#include "events/racing/rounds/RaceWithPlaces.h"
#include "events/racing/rounds/SpeedRaceLeaderBoard.h"
#include "sdk/storage/records/LadderRaces.h"

namespace Config {
struct CoinRaceRacingReward;
}

namespace Game {

struct CoinRaceResult {
    int rank = 0;  // from 0
    bool isWon = false;
    ResList prize;  // has been paid
};

class CoinRaceRacingModel : public EventModel<StorageCoinRaceRacing>,
                            public OneActivity<CoinRaceRacingModel>,
                            public RaceWithPlaces {
public:
    using Row = Config::CoinRaceRacingReward;
    CoinRaceRacingModel();

    const SpeedRaceEvents& Events() const override;
    SpeedRaceLeaderBoard& LeaderBoard() { return leaderBoard; }

    // --- The chain of races

    const Row* CurRacing() const { return RowOf(Storage()); }  // null before the first join
    const Row* GetNextConfig() const;                          // the race that a join would begin
    bool IsJoinRacing() const { return HasJoined() && !Storage().isDone; }
    bool HasResultWaiting() const { return HasJoined() && Storage().isDone && !Storage().isAward; }
    bool CanJoin() const { return !IsAllDone() && (!HasJoined() || Storage().isAward); }
    bool IsAllDone() const;

    // --- One race

    void JoinOrInitRacing();
    void AddScore(int score);
    void CheckRobotScoreUpdate();
    // Settles a race that is over and pays for a paid place. Returns nothing the second time.
    std::optional<CoinRaceResult> TakeResult();
    ResList PrizeInReach() const;  // what the player has won in this race, or would win by finishing now
    RobotRace Race() const { return RaceOf(Storage()); }

    // --- Windows and icons

    std::optional<RaceStanding> Standing() const override;  // on the leader board after the last race
    Progress ToTarget() const;
    void TryOpenMain();
    bool ShowEntrance() const { return IsRunning() && (!IsAllDone() || leaderBoard.Current()); }
    bool ShowRedPoint() const { return IsRunning() && !IsAllDone() && !IsJoinRacing(); }
    bool CanShowJoinRacing();
    bool TimeCheckRacingEnding() override;

    // --- Debug options

    void DebugReset();
    void DebugReset1();  // lets the start window pop up again today
    void SetRobotScore(int index, int score);

private:
    using Record = StorageCoinRaceRacing;
    static constexpr std::string_view coolTimeKey = "CoinRaceRacing";

    void OnRunBegins(Record& record) override;
    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(Record& record) override;
    void OnProlonged(Record& record, int64_t lastEnd) override { RaceOf(record).GoOnAfter(lastEnd); }
    void CleanUp(Record& record) override { RaceOf(record).DropTimelines(); }

    bool HasJoined() const { return Storage().curRacingIndex > 0; }
    const Row* RowOf(const Record& record) const;
    RobotRace RaceOf(Record& record) const;
    bool HasWon(Record& record) const { return RowOf(record) && RaceOf(record).HasWon(); }
    std::function<RobotPlan(int seat)> RobotPlans() const;  // of the current race
    CoinRaceResult Award(Record& record) const;
    void Announce(const RaceChange& change) const;

    SpeedRaceLeaderBoard leaderBoard;
    RaceChain<Row> chain;
    TimerHandle robotTicks;
};

}
