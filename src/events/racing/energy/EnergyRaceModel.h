#pragma once
// Hay Bale Climb: thirty climbers start on the lowest bale, and each bale above has fewer places. The player climbs by
// spending energy. The first ones to reach a level's score go up, which pays; the last level is the podium. Whoever is
// left behind, or has been on top, begins a new ladder.
//
// A level is running, then decided (isDone), then settled (isAward).
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "events/kit/model/EventModel.h"
#include "events/kit/model/Progress.h"
#include "events/kit/robots/RobotRace.h"
#include "events/kit/score/ScoreSources.h"
#include "events/racing/energy/EnergyRaceSeats.h"

namespace Config {
struct EnergyRaceReward;
}

namespace Game {

struct EnergyRaceResult {
    std::string run;
    int level = 0, rank = 0;  // from 0
    bool isWon = false;
    ResList prize;  // has been paid
};

class EnergyRaceModel : public EventModel<StorageEnergyRace>, public OneActivity<EnergyRaceModel> {
public:
    using Row = Config::EnergyRaceReward;
    using Ladder = RobotRaceOf<Sdk::StorageEnergyRacePlayer>;
    static constexpr int Climbers = 30;

    EnergyRaceModel();

    // --- The ladder

    const std::vector<const Row*>& CurrentGroupEnergyRaceRewards() const { return levels; }
    const Row* CurrentEnergyRaceReward() const { return RowOf(Storage()); }  // null before the first join
    int GetCurrentIndex() const;                                             // of that level, from 0
    bool IsJoinRacing() const { return HasJoined() && !Storage().isDone; }
    bool HasResultWaiting() const { return HasJoined() && Storage().isDone && !Storage().isAward; }
    bool CanJoin() const { return !HasJoined() || Storage().isAward; }

    // Goes on to the next level after a win, and begins a new ladder otherwise.
    void JoinOrInitRacing();
    void AddScore(const ScoreGain& gain);
    int ScoreOf(int energy) const;
    void CheckRobotScoreUpdate();
    // Settles a decided level and pays for a win. Returns nothing the second time.
    std::optional<EnergyRaceResult> TakeResult();
    ResList PrizeInReach() const;  // what the player has won on this level, or would win by finishing now

    // --- What windows and icons show

    Progress GetCurrentLevel() const;  // the player's score; nothing between the levels
    Progress GetProgress() const;      // the climbers who have finished, of those who may go up
    int GetFreePlaces() const;
    std::vector<EnergyRaceSeats::Move> MoveHeadsUp();  // see EnergyRaceSeats::MoveUp

    void TryOpenMain();
    bool ShowRedPoint() const { return IsRunning() && !IsJoinRacing(); }
    bool CanShowJoinRacing();
    bool TimeCheckRacingEnding();
    bool CanShowEnd();

    // --- Debug options

    void DebugReset();
    void DebugForgetPopUp();
    void DebugSetRobotScore(int robots = Climbers);  // lets so many of them finish, with a step a second

private:
    using Record = StorageEnergyRace;
    static constexpr std::string_view coolTimeKey = "EnergyRace";

    void OnRunBegins(Record& record) override;
    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    void OnPhaseBegins(EventPhase phase) override;
    ResList Settle(Record& record) override;
    void OnProlonged(Record& record, int64_t lastEnd) override { RaceOf(record).GoOnAfter(lastEnd); }
    void CleanUp(Record& record) override { RaceOf(record).DropTimelines(); }

    bool HasJoined() const { return Storage().curRacingId > 0; }
    const Row* RowOf(const Record& record) const;
    Ladder RaceOf(Record& record) const;
    bool HasWon(Record& record) const { return RowOf(record) && RaceOf(record).HasWon(); }
    const Row* NextLevel() const;  // after a win; null when a new ladder begins
    void BeginLadder();
    void CarryUp();
    void Announce(const Ladder::Change& change);
    EnergyRaceResult Award(Record& record) const;

    std::vector<const Row*> levels;  // of the player's group
    TimerHandle robotTicks;
};

}
