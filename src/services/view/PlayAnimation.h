#pragma once
// Plays an animation to its end. The three ways differ in what happens when there is nothing to play.
//
//   // Never calls back then, and stops when the view is hidden:
//   Start(this, CommonUtils::PlayAnimation(animator, "disappear", "", [this] { Close(); }));
//   // Calls back at once then, and goes on while the view is hidden:
//   XUtility::PlayAnimation(animator, "open", {this, [this] { ... }});
//   // Does nothing then:
//   ExtendMethods::PlayAnim(animator, "idle");
//
// Without an end to wait for, animator->Play("idle") is enough.
#include <functional>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/core/Object.h"
#include "platform/time/Routine.h"
#include "platform/time/Task.h"

namespace Platform {
class Animator;
class SkeletonView;
}

namespace Game {

enum class AnimationSound { Silent, Play };  // only "disappear" has a sound

namespace CommonUtils {
// Plays a state from its beginning, waits for its clip, plays a second state if one is named, and calls back.
Routine PlayAnimation(Ref<Animator> animator, std::string playAnimName, std::string endAnimName,
                      std::function<void()> onEnd, AnimationSound sound = AnimationSound::Silent);
float GetAnimTime(const Animator* animator, std::string_view playAnimName);  // 1 when there is no such clip
}

namespace XUtility {
void PlayAnimation(Animator* animator, std::string_view stateName, Callback<> finishCallback = {}, float speed = 1);
Task<> PlayAnimationAsync(Animator* animator, std::string stateName);
// A negative time scale plays backwards from the end. The task ends after one pass, also when it loops.
Task<> PlaySkeletonAnimation(SkeletonView* view, std::string_view animationName, float timeScale = 1, bool loop = true);
}

namespace ExtendMethods {
void PlayAnim(Animator* animator, std::string_view name);
}

}
