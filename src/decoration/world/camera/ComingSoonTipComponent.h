#pragma once
#include "decoration/world/camera/FollowTargetBase.h"

namespace Game {

// The sign where the lane leaves a finished world. A tap tells the player that more is coming.
class ComingSoonTipComponent : public FollowTargetBase {
public:
    void OnCreate() override;
};

}
