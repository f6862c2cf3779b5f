#pragma once
#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Math.h"

namespace Platform {
class Node;
}

namespace Game {

// The burst with which a produced item lands or a producer ends.
class MergeEffectManager : public Singleton<MergeEffectManager> {
public:
    Node* PlayBombEffect(Node& parent);
    Node* PlayBombEffect(Vec3 position);  // of the world
};

}
