#include "debug/options/DebugOptions.h"

#include "debug/panels/DebugConsole.h"
#include "events/kit/EventTrial.h"

namespace Game {

void DebugOptions::HideDebugPanel() {
    DebugConsole::SetOpen(false);
}

void DebugOptions::CleanGuideList(const std::vector<int>& guideIds) {
    EventTrials::ForgetGuideSteps(guideIds);
}

}
