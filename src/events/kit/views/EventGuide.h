#pragma once
#include <algorithm>
#include <initializer_list>

#include "ui/guide/GuideSubSystem.h"

namespace Game {

// Drops the current tutorial step if it points at one of the targets. Call it when those go away or stop working, as
// when a window closes at the run's end. The step comes again another time.
inline void DropGuideStepAt(std::initializer_list<GuideTargetType> targets) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (std::ranges::any_of(targets, [&](GuideTargetType target) { return guide.IsTargetTypeGuide(target); }))
        guide.CloseCurrent(GuideLimits::Lift);
}

}
