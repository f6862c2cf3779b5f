#pragma once
// The rules of a race of the player against four robots, on the saved record of any such race. A RobotRace holds no
// state and sends no events: make one where you need it, and tell the game what its answer says.
//
//   RobotRace Race() const { return {Storage(), {.target = CurRacing->Collect}}; }
//
//   Race().InitRacingPlayer(sheets.ScoreList, [&](int seat) { return RobotPlan{row.AddRange, row.TimeRange}; });
//   Every(this, "CheckRobotScoreUpdate", RobotRace::TickSeconds, RobotRace::TickSeconds, [this] {
//       RaceChange change = Race().CheckRobotScoreUpdate();
//       if (change.hasEnded) ...
//       if (!change.racers.empty()) ...
//   });
#include <functional>
#include <memory>
#include <vector>

#include "events/kit/robots/RobotTimeline.h"
#include "sdk/storage/records/Races.h"

namespace Game {

using Racer = std::shared_ptr<StorageCommonRacingPlayer>;
using Racers = std::vector<Racer>;

struct RaceRules {
    enum class Tie { EarlierFirst, BySeat };  // between running racers; at no score the seat always decides

    int target = 0;
    int finishers = 1;  // The race ends with this many, or as soon as the player finishes.
    Tie tie = Tie::EarlierFirst;
};

struct RaceChange {
    Racers racers;          // whose scores have changed
    bool hasEnded = false;  // This very change has ended the race.
};

class RobotRace {
public:
    static constexpr int RobotCount = 4;
    static constexpr double TickSeconds = 10;

    template <class Record>
    RobotRace(Record& record, RaceRules rules)
        : playerList(record.playerList),
          doneList(record.doneList),
          isDone(record.isDone),
          joinTime(record.joinTime),
          rules(rules) {}

    // Begins a race at the record's joinTime: new racers with their timelines, and no finishers.
    void InitRacingPlayer(const RobotScoreGroups& groups, const std::function<RobotPlan(int seat)>& planOfSeat);

    // These three change scores, look for finishers and sort the racers. They do nothing once the race has ended.
    // The end of a race also drops its timelines from the save.
    RaceChange CheckRobotScoreUpdate();  // replays the timelines up to the server's time
    RaceChange AddMyScore(int score);
    RaceChange SetRobotScore(const Racer& robot, int score);  // for the debug options

    bool CalRacingEnd();  // returns whether it has ended the race
    void SortRank();
    void DropTimelines();  // for a race that its run has left unfinished

    // The searches return null or -1 if there is no such racer. Ranks count from 0.
    Racer Me() const;
    Racer InSeat(int seat) const;
    int MyRank() const { return playerList.IndexOf(Me()); }

private:
    RaceChange SetScore(const Racer& racer, int lastScore, int score);

    StorageList<StorageCommonRacingPlayer>& playerList;
    StorageList<int>& doneList;
    Saved<bool>& isDone;
    const Saved<int64_t>& joinTime;
    RaceRules rules;
};

}
