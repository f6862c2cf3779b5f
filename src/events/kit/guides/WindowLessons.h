#pragma once
#include <algorithm>
#include <functional>
#include <initializer_list>
#include <utility>

#include "config/global/GuideTables.h"
#include "platform/time/Timers.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// Points at a node of an open window, unless the player has learned the step or another one is under way. A lifted node
// can be tapped, which a step that ends with a tap anywhere must not allow. Returns whether the step runs now.
inline bool TeachAt(Node& target, GuideTriggerPosition step, bool isLifted = true) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.IsShowingGuide() || guide.isFinished(step)) return false;
    guide.RegisterTarget(step, &target, {.topLayers = {isLifted ? &target : nullptr}});
    return guide.Trigger(step);
}

// Begins a lesson when the player has had a look at the window, unless that is closing by then.
inline TimerHandle TeachAfter(const UIWindow& window, double seconds, std::function<void()> teach) {
    return After(&window, seconds, [&window, teach = std::move(teach)] {
        if (window.IsWindowOpened() && !window.IsClosing()) teach();
    });
}

// Drops the current tutorial step if it points at one of the targets. Call it when those stop working while their
// window stays open; a window that closes takes its step along anyway. The step comes again another time.
inline void DropGuideStepAt(std::initializer_list<GuideTargetType> targets) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (std::ranges::any_of(targets, [&](GuideTargetType target) { return guide.IsTargetTypeGuide(target); }))
        guide.CloseCurrent(GuideLimits::Lift);
}

}
