#pragma once
#include <map>
#include <string>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/animation/AnimationController.h"

namespace Game {

// The names of the states that looks play.
namespace BuildingAnimationDefine {
inline constexpr std::string_view NORMAL = "normal", ON_TAP_ANIMATION = "Tap", PREVIEW = "Choice",
                                  BUILD_BUILDING_SUCCESS_ANIMATION = "confirm",
                                  FIRST_BUILD_BUILDING_SUCCESS_ANIMATION = "first_confirm", REMOVE = "appear",
                                  SHOW = "appear";
}

// The animations that all looks share, from assets/worlds/animations. A look picks one by naming a group after it.
class RuntimeAnimatorManager : public Singleton<RuntimeAnimatorManager> {
public:
    void InitRuntimeAnimators();                                                     // loads them once
    AnimationControllerPtr GetRuntimeAnimator(std::string_view animatorName) const;  // null for any other name
    AnimationControllerPtr GetCommonAppearAnimator() const { return GetRuntimeAnimator("CommonMapAppear"); }
    AnimationControllerPtr GetCommonDisappearAnimator() const { return GetRuntimeAnimator("CommonMapDisappear"); }
    AnimationControllerPtr GetCommonClick() const { return GetRuntimeAnimator("Common_click"); }

private:
    std::map<std::string, AnimationControllerPtr, std::less<>> controllers;
};

}
