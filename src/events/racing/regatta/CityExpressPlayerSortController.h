#pragma once
// The order of the boats in one race of Ferry Regatta. It follows from the race's record alone, so it is the same after
// a restart.
//
//   int place = CityExpressPlayerSortController(round).MyRank();
#include <cstdint>
#include <vector>

#include "framework/Game.h"
#include "sdk/storage/records/Races.h"

namespace Game {

class CityExpressPlayerSortController {
public:
    struct Boat {
        static constexpr int Me = -1;
        int seat = Me;  // the place of its robot in the record
        int score = 0;
        uint64_t reachedTime = 0;  // when it got there; the largest number for boats that lose every tie

        bool IsMe() const { return seat == Me; }
    };

    explicit CityExpressPlayerSortController(const StorageCityExpressRound& round) : round(round) {}

    // Moves the robots on to their scores at that time.
    void UpdateAll(int64_t serverTime) const;
    // Returns the boats from the first place on. At equal scores below the target the player is ahead; at the target,
    // whoever reached it earlier.
    std::vector<Boat> Players() const;
    // From 1. The place of a finished race is final; records that lack it still have their boats.
    int MyRank() const;

private:
    int ScoreAfter(float minutes, const StorageCityExpressRobot& robot) const;
    uint64_t ReachedTime(const StorageCityExpressRobot& robot) const;

    const StorageCityExpressRound& round;
};

}
