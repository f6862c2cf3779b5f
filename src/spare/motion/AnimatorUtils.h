#pragma once
// Starts animations and reports their end. All functions accept null. See services/view/PlayAnimation.h for those that
// only wait for a clip's length.
#include <string_view>

#include "framework/Game.h"
#include "platform/animation/Animator.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"
#include "spare/motion/ClipAnimation.h"

namespace Game {

namespace AnimatorUtils {
const Clip* GetClipInfo(const Animator* animator, std::string_view clipName);  // null if there is none
}

namespace ExtendMethods {
// These show and enable the component first, and return false if there is nothing to play. The callback is dropped if
// the component is hidden, disabled or, for an animator, in another state by the end.
bool Play(Animator* animator, std::string_view state, Callback<Animator&> onComplete = {});
bool Play(Animator* animator, std::string_view state, float normalized, Callback<Animator&> onComplete = {});
bool Play(ClipAnimation* animation, Callback<> onComplete = {});

Routine WaitPlay(Ref<ClipAnimation> animation, Callback<> action);  // until it stops or is destroyed
}

}
