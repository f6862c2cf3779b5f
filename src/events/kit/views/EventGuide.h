#pragma once
#include <algorithm>
#include <initializer_list>

#include "config/global/GuideTables.h"
#include "ui/guide/GuideSubSystem.h"

namespace Game {

// Drops the current tutorial step if it points at one of the targets. Call it when those go away or stop working, as
// when a window closes at the run's end. The step comes again another time.
inline void DropGuideStepAt(std::initializer_list<GuideTargetType> targets) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (std::ranges::any_of(targets, [&](GuideTargetType target) { return guide.IsTargetTypeGuide(target); }))
        guide.CloseCurrent(GuideLimits::Lift);
}

// The same for a step that points at nothing, such as a greeting.
inline void DropGuideStepOf(GuideTriggerPosition position) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const GuideSubSystem::Row* step = guide.CurrentConfig();
    if (step && step->triggerPosition == static_cast<int>(position)) guide.CloseCurrent(GuideLimits::Lift);
}

}
