#pragma once
#include <string_view>

#include "framework/Game.h"
#include "game/economy/ResData.h"
#include "platform/core/Object.h"

namespace Platform {
class Animator;
class Image;
class Node;
class Text;
}

namespace Game {

// One reward slot of a window: its view parts and the reward that it shows. Any part may be missing. A list of slots
// is what FlyObjectManager::FlyObject sends on its way.
struct RewardData {
    // Finds "Icon", "Icon/TipIcon", "Text" or "Count", and the slot's own animator.
    static RewardData FromSlot(Node& slot);

    void SetActive(bool isActive) const;
    void UpdateReward(int newType, int newNum);
    void UpdateReward(const ResData& resData);  // also hides the badge
    void PlayAnimation(std::string_view animName) const;

    Ref<Node> node;
    Ref<Image> image, tipIcon;
    Ref<Text> numText;
    Ref<Animator> animator;
    int type = 0, num = 0;
};

}
