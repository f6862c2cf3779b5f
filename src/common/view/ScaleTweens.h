#pragma once
// The short swells with which pop-ups and buttons come, go and pulse.

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Platform {
class Node;
}

namespace Game::CommonUtils {

void TweenOpen(Node& node);
void TweenOpen(Node& node, bool adjustPad);  // a little slower; adjusted, it ends smaller on a tablet
void TweenClose(Node& node, Callback<> callback);
void TweenBuyBoost(Node& node);

}
