/*
 * Animates a node's scale in two steps, to a peak and then to the final size; the public functions
 * differ in their sizes and seconds.
 */
#include "common/view/ScaleTweens.h"

#include "common/view/ScreenShape.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"

namespace Game {

namespace {

// From one size over a larger one to the last.
Sequence Swell(Node& node, float from, float most, float firstSeconds, float last, float lastSeconds) {
    node.SetLocalScale(from);
    Sequence swell;
    swell.Append(Tween::Scale(node, most, firstSeconds)).Append(Tween::Scale(node, last, lastSeconds));
    return swell;
}

}

void CommonUtils::TweenOpen(Node& node) {
    Swell(node, 0, 1.1f, 0.16f, 1, 0.08f);
}

void CommonUtils::TweenOpen(Node& node, bool adjustPad) {
    // The peak shrinks along with the final size: 1.1 * 0.83 is 0.913.
    float size = adjustPad && ScreenShape::IsLE_16_10() ? 0.83f : 1;
    Swell(node, 0, 1.1f * size, 0.15f, size, 0.1f);
}

// The node ends at full size, so hiding it is up to the callback.
void CommonUtils::TweenClose(Node& node, Callback<> callback) {
    Swell(node, 1, 1.1f, 0.15f, 1, 0.1f).OnEnd(std::move(callback));
}

void CommonUtils::TweenBuyBoost(Node& node) {
    // Starts from the present scale, so a call during another animation does not make the node
    // jump.
    Swell(node, node.LocalScale().x, 1.2f, 0.2f, 1, 0.2f);
}

}
