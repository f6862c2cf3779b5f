#pragma once
// All that tells one ranked event from another, such as the cat from the detective. CatSwimmingModel.cpp fills one in.
#include <optional>
#include <string_view>

#include "events/kit/model/TimedEvent.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/ranked/RankedSheets.h"
#include "game/merge/model/MergeTypes.h"
#include "tutorial/GuideTypes.h"

namespace Protocol {
enum MergeEventType : int;
}

namespace Game {

struct RankedEdition {
    EventInfo info;  // its endReason also stands for the levels
    const RankedSheets& (*sheets)();
    LeaderBoardKind leaderBoard;  // lies in the event's own records
    int token;                    // the resource or item that stands for a point
    MergeItemType boardItem;      // leaves the board when the event is over

    struct Windows {
        std::string_view start, main, help = {};
    } windows;
    struct Entries {
        std::string_view home, board;
    } entries;
    struct Analytics {
        Protocol::GameEventType start, level;
        Protocol::MergeEventType items;                         // that a level pays
        std::optional<Protocol::GameEventType> firstPlay = {};  // from the main window, in each run
    } analytics;
    // The tutorial steps that lead to the event and to its leader board. The guide table may lack any of them.
    struct Lessons {
        std::optional<GuideTriggerPosition> start = {};  // at the icon at home, after the start window
        GuideTriggerPosition ranksAtHome, ranksOnBoard;  // at the icons
        GuideTriggerPosition ranksInWindow;              // at the main window's rank button
    } lessons;
    // The start window only tells the news: whoever does not press its button stays where they are, and whoever has not
    // seen it plays all the same.
    bool isNewsOnly = false;
};

}
