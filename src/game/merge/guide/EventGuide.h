#pragma once
// An event that the tutorial introduces on the merge screen adds one row. MergeGuideLogic knows its steps, their order
// and how to scroll to them; the row only answers for the event.
//
//   feature.Add(EventGuide{.event = GuidedEvent::NewbieRoom,
//                          .isRunning = [] { return NewbieRoomModel::Instance().IsOpenedAndShown(); },
//                          .entry = [] { return FindEntry("Dc_GameNewbieRoom"); }});
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "ui/guide/GuideTypes.h"

namespace Platform {
class Node;
}

namespace Game {

// Each comment says what `isRunning` means for the event, and names the key of its entry.
enum class GuidedEvent {
    CatSwimming,       // the player takes part; "Dc_GameCatSwimming"
    Detective,         // it is open; "Dc_GameDetective"
    CardCollection,    // always true; "Dc_GameCardPackage"
    RecoverCoin,       // it has started; "Dc_GameRecoverCoin"
    ThemeDecoration,   // it has started; no entry
    NewbieRoom,        // it is open and its start has been shown; "Dc_GameNewbieRoom"
    StarJourney,       // it can be shown; "Dc_GameStarJourney"
    SummerWatermelon,  // it is open; "Dc_GameWatermellon"
    FrenzyCard,        // it can be shown and the player has joined; no entry
};

struct EventGuide {
    GuidedEvent event;
    Query<bool> isRunning;
    Query<Node*> entry = {};          // its icon in the order strip, or null
    Query<bool> hasLeaderBoard = {};  // CatSwimming, Detective: the server has filled this week's leader board
    Query<bool> hasStarted = {};      // SummerWatermelon
};

}
