#pragma once
// Short scale animations with which pop-ups open and close and buttons pulse.

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Platform {
class Node;
}

namespace Game::CommonUtils {

void TweenOpen(Node& node);
void TweenOpen(Node& node, bool adjustPad);  // slower; `adjustPad` makes it smaller on tablets
void TweenClose(Node& node, Callback<> callback);
void TweenBuyBoost(Node& node);

}
