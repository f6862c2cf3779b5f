#pragma once
// Starts, stops and rewinds the effects and figures of a view.
#include <string_view>

#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

namespace CommonUtils {
// Shows the view at a full path ("Prefabs/Effects/...") below `parent` for a while. A missing view shows nothing.
void PlayOneShotParticle(Node& parent, std::string_view path, float delayDestroy);
// Plays the starting animation of the node's figure once, from `time` seconds on.
void ResetSkeletonAnim(Node& node, float time = 0);
}

namespace ParticleSystemUtils {
enum class Reach { NodeOnly, WithChildren };
void Play(Node* effect, Reach reach = Reach::WithChildren);  // both ignore null
void Stop(Node* effect, Reach reach = Reach::WithChildren);
}

}
