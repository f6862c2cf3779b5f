#pragma once
#include <string_view>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Math.h"

namespace Platform {
class Node;
}

namespace Game {

// Short effects that lie over everything on the board and end by themselves. Positions are those of the world.
class MergeEffectManager : public Singleton<MergeEffectManager> {
public:
    Node* PlayEffect(std::string_view effect, Vec3 position);
    // The burst with which a produced item lands or a producer ends.
    Node* PlayBombEffect(Node& parent);
    Node* PlayBombEffect(Vec3 position) { return PlayEffect("cell-burst", position); }
};

}
