#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Game {

// The water of the tank, with everybody who has moved in. A fish swims to some place for a few seconds and then to the
// next, and turns away from others that come too close. A new one swims in from the front.
//
// They live in a space of their own, in front of a camera that looks along z; nearer fish look larger. `look` is the
// number of a fish's picture.
class FishNode : public Component {
public:
    void Init(const std::vector<int>& looks);
    void AddNewFish(int look);
    void OnFrame() override;

private:
    struct Swimmer {
        Ref<Node> node;
        Vec3 place, heading{-1, 0, 0};
        Vec3 target = place;
        double newTargetAt = 0;  // game time
        // The picture looks to the left; -1 mirrors it. While the fish turns, `side` follows `faces`.
        float faces = 1, side = 1;
    };

    Swimmer MakeFish(int look, Vec3 place) const;
    void Steer(Swimmer& fish, float seconds);
    Vec3 WayToTarget(Swimmer& fish);
    Vec3 WayFromOthers(const Swimmer& fish) const;
    void Show(const Swimmer& fish) const;

    Ref<Node> water;  // holds them
    std::vector<Swimmer> swimmers;
    float swimSpeed = 2;  // of all fish
};

}
