#pragma once
// Moves groups of the interface out of view and back: the home screen's bars, the currency bar, the decoration panels.
// The view that owns a group registers it once; anybody can then show or hide it by its key.
//
//   AnimControlManager::Instance().InitAnimControl(AnimKey::World_Top, &Child("TopGroup"), GroupMotion::Slide, 0.35f);
//   AnimControlManager::Instance().AnimShow(AnimKey::World_Top, false, Pace::Animated, {this, &Panel::Close});
#include <map>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"

namespace Platform {
class Animator;
}

namespace Game {

enum class AnimKey : int {
    Main_Bottom,
    Main_Group,
    Main_ResBar,
    Der_Select,
    Der_Top,
    World_Top,
    World_BuyNode,
    World_Lockode,
};
enum class GroupMotion { Slide, Animator };  // an animator has the states "appear" and "disappear"
enum class Pace { Animated, Immediate };     // groups with an animator always play their clip

struct AnimStruct {
    Ref<Node> animGameObj;
    float moveTime = 0.3f;
    Vec2 initPositon, endPosition;  // anchored positions while shown and while hidden
    bool isShow = true;
    bool isAnimator = false;
    Ref<Animator> animator;
};

class AnimControlManager : public Manager<AnimControlManager> {
public:
    // Registers a group as shown where it is now. A known key keeps its group. Returns null without a node.
    const AnimStruct* InitAnimControl(AnimKey animKey, Node* animObj, GroupMotion motion = GroupMotion::Slide,
                                      float moveTime = 0.3f);
    // `endCall` runs at once if the key is unknown or the group is in that state already. It does not run for a slide
    // that a later call turns around.
    void AnimShow(AnimKey animKey, bool isShow, Pace pace = Pace::Animated, Callback<> endCall = {});
    bool IsShow(AnimKey animKey) const;

    void RemoveAnim(AnimKey animKey) { animControlDatas.erase(animKey); }
    void Destory() { animControlDatas.clear(); }

private:
    std::map<AnimKey, AnimStruct> animControlDatas;
};

}

extern template class Framework::Manager<Game::AnimControlManager>;
