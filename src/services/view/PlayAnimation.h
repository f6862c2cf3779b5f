#pragma once
#include <functional>
#include <string>

#include "framework/Game.h"
#include "platform/time/Routine.h"

namespace Platform {
class Node;
}

namespace Game {

bool HasAnimator(const Node& node);
// Plays a state of the node's animator from its beginning, waits for its clip, plays a second state if one is named, and
// calls back. Without an animator it ends at once and never calls.
Routine PlayAnimation(Node* node, std::string playAnimName, std::string endAnimName, std::function<void()> onEnd, bool isPlaySound = false);

}
