#include "services/view/PlayAnimation.h"

#include "services/audio/AudioManager.h"

namespace Game {

bool HasAnimator(const Node&) { return false; }

Routine PlayAnimation(Node* node, std::string playAnimName, std::string, std::function<void()> onEnd, bool isPlaySound) {
    if (!node || !HasAnimator(*node)) co_return;
    if (isPlaySound && playAnimName == "disappear") AudioManager::PlaySound("sfx_ui_inferface_close");
    co_await NextFrame();
    if (onEnd) onEnd();
}

}
