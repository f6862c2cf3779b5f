#include "decoration/world/views/RuntimeAnimatorManager.h"

#include "platform/assets/Assets.h"

namespace Game {

void RuntimeAnimatorManager::InitRuntimeAnimators() {
    static constexpr const char* Names[] = {
        "CommonMapAppear",   "CommonMapDisappear", "Floor_Common",      "Floor_01",         "Floor_02",
        "Floor_03",          "Alpha_01",           "Alpha_02",          "Wall_01",          "Wall_02",
        "Fall_01",           "Appear_01",          "Appear_02",         "Appear_03",        "DisappearPlant_01",
        "DisappearPlant_02", "Float_01",           "Left_U_apper",      "Left_U_disappear", "Left_D_apper",
        "Left_D_disappear",  "Right_U_apper",      "Right_U_disappear", "Right_D_apper",    "Right_D_disappear",
        "Lamp_loop",         "Lamp_loop2",         "Common_click",      "Alpha_L_appear",   "CommonEffect_Disappear",
        "Alpha_01_TileMap",  "Up_appear_01"};
    if (!controllers.empty()) return;
    for (const char* name : Names)
        controllers.emplace(name, Assets::Load<AnimationController>(std::string("Decoration/Animations/") + name));
}

AnimationControllerPtr RuntimeAnimatorManager::GetRuntimeAnimator(std::string_view animatorName) const {
    auto found = controllers.find(animatorName);
    return found == controllers.end() ? nullptr : found->second;
}

}
