#pragma once
// All that tells one speed race from another, such as the balloons from the moles. CarRacingModel.cpp fills one in.
#include <optional>
#include <string_view>

#include "events/kit/model/TimedEvent.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/kit/robots/RaceHost.h"
#include "events/racing/rounds/RaceWithPlaces.h"
#include "events/racing/rounds/SpeedRaceSheets.h"
#include "services/audio/SoundId.h"
#include "tutorial/GuideTypes.h"

namespace Protocol {
enum MergeEventType : int;
}

namespace Game {

struct SpeedRaceEdition {
    EventInfo info;
    RaceHost host;
    const SpeedRaceSheets& (*sheets)();
    StorageDictionary<std::string, StorageBalloonRacing> StorageHome::*records;
    LeaderBoardKind leaderBoard;
    std::string_view coolTimeKey;  // of the daily start window
    int scoreResource, winResource;

    struct Windows {
        std::string_view start, main, fail, openBox, winning;
    } windows;
    struct Entries {
        std::string_view home, board, homeWins, boardWins;
    } entries;
    SpeedRaceEvents events;
    Event<> totalWinRefresh;
    struct Analytics {
        Protocol::GameEventType start, leader, fail, winNum;
        Protocol::ItemChangeReason prizeReason, chestReason;
        Protocol::MergeEventType prizeItem, chestItem;
    } analytics;
    struct Tutorial {
        GuideTriggerPosition start, itemResource, play, self, end;
    } tutorial;
    SoundId moveSound;
    std::optional<SoundId> boxSound = {};  // plays when the prize's window opens
    struct Pauses {                        // of the ending, in seconds
        double beforeBox = 0.5, beforeNextStart = 0.1;
    } pauses = {};
};

}
