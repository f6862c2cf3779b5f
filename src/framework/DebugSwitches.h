#pragma once
#include <string>

#include "framework/Singleton.h"

namespace Framework {

// The switches of the debug options that game rules obey, and what the rules report back. Every build has them, but
// only the options of a development build set them. A switch that has been set overrides its rule until the run ends.
struct DebugSwitches : Singleton<DebugSwitches> {
    static constexpr bool isFBVersion = false;  // A build that sets this has no tutorial and downloads nothing.

    bool isSkipGuide = false, isSetSkipGuideOpen = false;
    bool isOpenBubblRate = false, isSetBubblRateOpen = false;
    bool isHaveAll = false;  // The fish pond takes every item as present, if the settings are those of a debug build.
    bool holdsLevelPopUps = false;  // The pop-up queue passes over those that need no event.
    bool holdsAttic = false;        // It does not invite the player, and has no icon before it has begun.
    std::string bubbleCreateInfo, bubbleFaileInfo;
};

}
