#pragma once
// What a race against robots ends with, and how it is told.
#include <optional>
#include <string_view>

#include "common/events/Event.h"
#include "events/kit/views/PrizeBox.h"
#include "platform/time/Routine.h"

namespace Game {

class TimedEvent;

struct RaceResult {
    int round = 0;  // the number of the race, or the level of a ladder from 0
    int rank = 0;   // from 0
    bool isWon = false;
    ResList prize;                            // has been paid
    CurrencyGroupManager::Expected expected;  // the prize, until it has been shown

    PrizeBoxArgs Box() const { return {.rewards = prize, .look = rank + 1, .expected = expected}; }
};

// Grants the prize. It stays off the counters until the race tells it, and the kit does that if the race cannot.
void PayRace(const TimedEvent& race, RaceResult& result);

// Whether a race may show its result now. A win answers what the player has just done; a loss waits until they rest.
bool MayTellRace(bool hasWon);

struct RaceWindows {
    std::string_view start, main, fail, openBox;
};

// Opens the prize's box, or the window of a loss if there is none. A win that pays nothing has no box. Then the main
// window closes, and the next race is offered. Await it in a routine that holds a WindowTurn.
Routine TellRaceResult(RaceWindows windows, std::optional<PrizeBoxArgs> prize, Event<> told, Callback<> openNext,
                       bool hasIcon = true);

// Opens the next race after the end of one. A player who has seen a few windows since their last merge finds it behind
// the race's icon. After the last race that has gone, and the goodbye comes now or never.
void OfferNextRace(const Callback<>& openNext, bool hasIcon = true);

}
