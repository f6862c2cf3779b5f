#pragma once
// Hay Bale Climb: thirty climbers start on the lowest bale, and each bale above has fewer places. The player climbs by
// spending energy. The first ones to reach a level's score go up, which pays; the last level is the podium. Whoever is
// left behind, or has been on top, begins a new ladder.
#include <string_view>
#include <vector>

#include "events/kit/model/Progress.h"
#include "events/kit/score/ScoreSources.h"
#include "events/racing/energy/EnergyRaceSeats.h"
#include "events/racing/rounds/RaceModel.h"

namespace Config {
struct EnergyRaceReward;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIEnergyRaceMain = "Activity/EnergyRace/UIEnergyRaceMain";
inline constexpr std::string_view UIEnergyRaceOpenBox = "Activity/EnergyRace/UIEnergyRaceOpenBox";
inline constexpr std::string_view UIPopupEnergyRaceFail = "Activity/EnergyRace/UIPopupEnergyRaceFail";
inline constexpr std::string_view UIPopupEnergyRaceStart = "Activity/EnergyRace/UIPopupEnergyRaceStart";
inline constexpr std::string_view UIPopupEnergyRaceEnd = "Activity/EnergyRace/UIPopupEnergyRaceEnd";
inline constexpr std::string_view UIEnergyRaceHelp = "Activity/EnergyRace/UIEnergyRaceHelp";
}

namespace Game {

class EnergyRaceModel : public RaceModel<StorageEnergyRace, Sdk::StorageEnergyRacePlayer>,
                        public OneActivity<EnergyRaceModel> {
public:
    using Row = Config::EnergyRaceReward;
    using Ladder = Rules;
    static constexpr int Climbers = 30;

    EnergyRaceModel();

    // --- The ladder

    const std::vector<const Row*>& CurrentGroupEnergyRaceRewards() const { return levels; }
    const Row* CurrentEnergyRaceReward() const { return RowOf(Storage()); }  // null before the first join
    int GetCurrentIndex() const;                                             // of that level, from 0

    // Goes on to the next level after a win, and begins a new ladder otherwise.
    void JoinOrInitRacing();
    void AddScore(const ScoreGain& gain);
    int ScoreOf(int energy) const;
    ResList PrizeInReach() const;  // what the player would win by finishing now

    // --- What windows and icons show

    Progress GetCurrentLevel() const;  // the player's score; nothing between the levels
    Progress GetProgress() const;      // the climbers who have finished, of those who may go up
    int GetFreePlaces() const;
    std::vector<EnergyRaceSeats::Move> MoveHeadsUp();  // see EnergyRaceSeats::MoveUp

    void TryOpenMain();
    bool ShowRedPoint() const { return IsRunning() && !IsJoinRacing(); }
    bool CanShowJoinRacing();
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
    Ladder RaceOf(Record& record) const override;
    bool HasWon(Record& record) const override { return RowOf(record) && RaceModel::HasWon(record); }
    RaceResult Award(Record& record) override;
    void Announce(const Ladder::Change& change) override;
    bool OpenResult() override;

    const Row* RowOf(const Record& record) const;
    const Row* NextLevel() const;  // after a win; null when a new ladder begins
    void BeginLadder();
    void CarryUp();

    std::vector<const Row*> levels;  // of the player's group
};

}
