#pragma once
// The rules of a race of the player against robots, on the saved record of any such race. A RobotRace holds no state
// and sends no events: make one where you need it, and tell the game what its answer says.
//
//   RobotRace Race() const { return {Storage(), {.target = CurRacing->Collect}}; }
//
//   Race().InitRacingPlayer(RaceHost::Felix, sheets.ScoreList, [&](int seat) { return RobotPlan{...}; });
//   Every(this, "CheckRobotScoreUpdate", RobotRace::TickSeconds, RobotRace::TickSeconds, [this] {
//       RaceChange change = Race().CheckRobotScoreUpdate();
//       if (change.hasEnded) ...
//       if (!change.racers.empty()) ...
//   });
//
// A race with racers of another record is a RobotRaceOf<StorageEnergyRacePlayer>.
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "events/kit/robots/RaceHost.h"
#include "events/kit/robots/RobotTimeline.h"
#include "sdk/storage/records/Races.h"

namespace Sdk {
class StorageEnergyRacePlayer;
}

namespace Game {

struct RaceRules {
    enum class Tie { EarlierFirst, BySeat };  // between running racers; at no score the seat always decides

    int target = 0;
    int finishers = 1;  // The race ends with this many, or as soon as the player finishes.
    Tie tie = Tie::EarlierFirst;
    int robots = 4;
};

template <class RacerRecord>
class RobotRaceOf {
public:
    using Racer = std::shared_ptr<RacerRecord>;
    struct Change {
        std::vector<Racer> racers;  // whose scores have changed
        bool hasEnded = false;      // This very change has ended the race.
    };
    static constexpr double TickSeconds = 10;

    template <class Record>
    RobotRaceOf(Record& record, RaceRules rules)
        : playerList(record.playerList),
          doneList(record.doneList),
          isDone(record.isDone),
          joinTime(record.joinTime),
          rules(rules) {}

    // Begins a race at the record's joinTime: new racers with their timelines, and no finishers. The player has seat 0.
    void InitRacingPlayer(RaceHost host, const RobotScoreGroups& groups,
                          const std::function<RobotPlan(int seat)>& planOfSeat);

    // These three change scores, look for finishers and sort the racers. They do nothing once the race has ended.
    // The end of a race also drops its timelines from the save.
    Change CheckRobotScoreUpdate();  // replays the timelines up to the server's time
    Change AddMyScore(int score);
    Change SetRobotScore(const Racer& robot, int score);  // for the debug options

    // Nobody could play from `pause` until now. The robots go on from where they were.
    void GoOnAfter(int64_t pause);
    // New sheets may ask for more than the robots had planned for. They race on to the new target.
    void FollowTarget(const RobotScoreGroups& groups, const std::function<RobotPlan(int seat)>& planOfSeat);

    bool CalRacingEnd();  // returns whether it has ended the race
    void SortRank();
    void DropTimelines();  // for a race that its run has left unfinished

    // The searches return null or -1 if there is no such racer. Ranks count from 0.
    Racer Me() const;
    Racer InSeat(int seat) const;
    int MyRank() const { return playerList.IndexOf(Me()); }
    // Whoever finishes before the race ends has a paid place, also if later sheets have fewer or more of them.
    bool HasWon() const;

private:
    Change SetScore(const Racer& racer, int lastScore, int score);
    uint64_t TimeOfLastPlace() const;  // when the robots will have taken all places that are left

    StorageList<RacerRecord>& playerList;
    StorageList<int>& doneList;
    Saved<bool>& isDone;
    const Saved<int64_t>& joinTime;
    RaceRules rules;
};

using RobotRace = RobotRaceOf<StorageCommonRacingPlayer>;
using RaceChange = RobotRace::Change;
using Racer = RobotRace::Racer;
using Racers = std::vector<Racer>;

}

extern template class Game::RobotRaceOf<Sdk::StorageCommonRacingPlayer>;
extern template class Game::RobotRaceOf<Sdk::StorageEnergyRacePlayer>;
