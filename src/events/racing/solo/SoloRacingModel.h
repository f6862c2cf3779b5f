#pragma once
// Goose Chase: the player runs one race after another against four robots, and scores by spending energy. The first
// to reach the target ends the race. A win pays and leads to the next race; a loss repeats it.
#include <functional>
#include <optional>
#include <string_view>

#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/robots/RobotRace.h"
#include "events/racing/rounds/RaceChain.h"
#include "platform/core/Math.h"

namespace Config {
struct SoloRacingReward;
}

namespace Game {

struct SoloRaceResult {
    int round = 0;
    int rank = 0;                    // from 0
    std::optional<PaidPrize> prize;  // only the winner has one
};

class SoloRacingModel : public EventModel<StorageSoloRacing>, public OneActivity<SoloRacingModel> {
public:
    using Row = Config::SoloRacingReward;
    SoloRacingModel();

    // --- The sequence of races

    const Row* CurRacing() const;  // null before the first join
    const Row* NextRace() const;   // the one that a join would begin
    static ResList RewardsOf(const Row* race);

    bool IsJoinRacing() const { return HasJoined() && !Storage().isDone; }  // a race is under way
    bool HasResultWaiting() const { return Storage().isDone && !Storage().isAward; }
    bool CanJoin() const { return !HasJoined() || Storage().isAward; }
    bool IsAllDone() const;

    // --- One race

    void JoinOrInitRacing();
    void AddScore(int score, Vec3 scrPos);
    void CheckRobotScoreUpdate();
    // Pays a finished race if the player has won it. Returns nothing if no result is waiting.
    std::optional<SoloRaceResult> TakeResult();

    Racer Me() const { return Race().Me(); }
    Racer LeadingRobot() const;

    // --- Windows and icons. The three tests are the pop-up queue's.

    void TryOpenMain();
    bool CanShowJoinRacing();
    bool CanShowEnd();
    bool TimeCheckRacingEnding();
    bool ShowEntrance() const { return IsRunning() && !IsAllDone(); }
    bool ShowRedPoint() const { return ShowEntrance() && !IsJoinRacing(); }

    // --- Debug options

    void AddScoreDebug(int collection) { AddScore(collection, {}); }
    void SetRobotScore(int score);
    void DebugReset();

private:
    static constexpr std::string_view coolTimeKey = "SoloRacing";

    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(StorageSoloRacing& record) override;
    void OnProlonged(StorageSoloRacing& record, int64_t lastEnd) override { RobotRace(record, {}).GoOnAfter(lastEnd); }
    void CleanUp(StorageSoloRacing& record) override { RobotRace(record, {}).DropTimelines(); }

    bool HasJoined() const { return Storage().curRacingIndex > 0; }
    RobotRace Race() const;
    std::function<RobotPlan(int seat)> RobotPlans() const;  // of the current race
    void FlyScore(int count, Vec3 scrPos) const;

    RaceChain<Row> chain;
    TimerHandle robotTicks;
};

}
