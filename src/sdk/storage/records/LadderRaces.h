#pragma once
// The energy race, a ladder with fewer seats on each level, and the coin race, a chain of short races that also feeds a
// leader board. Times are server milliseconds.
#include "sdk/storage/records/Races.h"

namespace Sdk {

// One racer of the energy race.
class StorageEnergyRacePlayer : public StorageRacer {
public:
    Saved<int> rank{"rank"};                       // from 1
    Saved<int> currentId{"currentId"};             // kept for old saves
    Saved<bool> isNewPos{"isNewPos"};              // kept for old saves
    Saved<bool> isSubstitution{"isSubstitution"};  // moves up in a finisher's place
};

// The figures on one level of the ladder: two pairs of parallel lists.
class StorageEnergyRaceLevel : public StorageBase {
public:
    StorageList<int> occupationSeats{"occupationSeats"};  // each once
    StorageList<int> occupationIcons{"occupationIcons"};  // -1 is the player's seat
    StorageList<int> staticSeats{"staticSeats"};          // fixed figures, 1 to 5
    StorageList<int> statticIons{"statticIons"};
};

// The energy race.
class StorageEnergyRace : public StorageBase {
public:
    Saved<int64_t> joinTime{"joinTime"};  // start of the current level
    StorageList<StorageEnergyRacePlayer> playerList{"playerList"};
    Saved<int> curRacingId{"curRacingId"};  // row of the current level; 0 until joined
    StorageList<int> doneList{"doneList"};  // seats of the finishers
    Saved<bool> isDone{"isDone"};
    Saved<bool> isAward{"isAward"};  // a win has been paid, or a loss shown
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int> groupId{"groupId"};
    Saved<int> totalCollection{"totalCollection"};
    Saved<int> roundNum{"roundNum"};  // ladders completed in a row
    Saved<bool> isJoin{"isJoin"};
    Saved<bool> isShowEnd{"isShowEnd"};
    StorageDictionary<int, StorageEnergyRaceLevel> raceLevel{"raceLevel"};  // by level, from 0
    Saved<bool> isInitGroup{"isInitGroup"};                                 // `groupId` has been chosen
};

class StorageCoinRaceRacing : public StorageRaceSeries {};

}
