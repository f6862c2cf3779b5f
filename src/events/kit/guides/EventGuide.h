#pragma once
// An event that the tutorial introduces on the merge screen adds one row. EventGuides knows its steps, their order
// and how to scroll to them; the row only answers for the event.
//
//   feature.Add(EventGuide{.event = GuidedEvent::NewbieRoom,
//                          .isRunning = [] { return NewbieRoomModel::Instance().IsOpenedAndShown(); },
//                          .entry = [] { return FindEntry("Dc_GameNewbieRoom"); }});
#include <optional>
#include <string_view>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "tutorial/GuideTypes.h"

namespace Platform {
class Node;
}

namespace Game {

// The steps that the merge screen tells. Those of an event's own icon and windows stand in its folder.
inline constexpr GuideTriggerPosition CatSwimmingGameDes{174};
inline constexpr GuideTriggerPosition RecoverCoinTask{182};
inline constexpr GuideTriggerPosition RecoverCoinInfo{183};
inline constexpr GuideTriggerPosition CardPackageEntrance{422};
inline constexpr GuideTriggerPosition DetectiveLeaderBoardMergeEntrance{452};
inline constexpr GuideTriggerPosition CatSwimmingLeaderBoardMergeEntrance{455};
inline constexpr GuideTriggerPosition ThemeDecorationTask{916};
inline constexpr GuideTriggerPosition NewbieRoomGameEntry{2007};
inline constexpr GuideTriggerPosition StarJourneyEntrance{2101};
inline constexpr GuideTriggerPosition StarJourneyTask{2102};
inline constexpr GuideTriggerPosition SummerWatermelonProductInfo{2306};
inline constexpr GuideTriggerPosition SummerWatermelonEntrance{2307};
inline constexpr GuideTriggerPosition FrenzyCardTask{2601};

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

// Points at an event's entry icon, at home or on the board, and scrolls it into sight. It does nothing if the icon does
// not show or the player has learned the step. Returns whether the step runs now. The target of the step has the same
// name as its position; the icon finishes it when it is tapped.
bool IntroduceEntry(std::string_view entryKey, GuideTriggerPosition step);

// Runs the events' checks after those of the core game. A check does nothing until its event has added a row.
class EventGuides : public Singleton<EventGuides> {
public:
    void CheckAll();  // in the order below

    void CheckCatSwimmingLogic();
    void CheckDetectiveLogic();
    void CheckCardCollectionGuide();
    void CheckRecoverCoinLogic();
    void CheckThemeDecoLogic();
    void CheckNewbieRoomLogic();
    void CheckStarJourneyEntrance();
    void CheckStarJourneyTask();
    void CheckSummerWatermelonLogic();
    void CheckFrenzyCardTask();
    void EnergyTorrentLogic8();
    // The play button of the recover-coin or watermelon window calls this before it switches to the merge screen.
    // Pop-ups and the steps of other events then hold back until that event's check has run.
    void BeginGuideChain(GuidedEvent event);

private:
    bool PassesChainGate(GuidedEvent event);

    std::optional<GuidedEvent> chainOwner;
};

}
