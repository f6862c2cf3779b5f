#pragma once
#include <map>
#include <string>
#include <vector>

#include "platform/animation/Clip.h"
#include "platform/core/Math.h"
#include "platform/core/Object.h"

namespace Platform {

// Applies the poses of one clip at a time to the nodes below a root. The owner keeps track of time.
class ClipPlayer {
public:
    ClipPlayer() = default;
    ClipPlayer(const ClipPlayer& other) : shifts(other.shifts) {}  // a copy finds its own nodes
    ClipPlayer& operator=(const ClipPlayer&) = delete;

    void Begin(Node& root, const Clip& newClip);
    // `share` is the clip's blend weight against the starting pose; it is below 1 during a cross-fade.
    void Pose(double time, float share = 1);

private:
    struct Target {
        Ref<Node> node;
        Clip::Values before{};
    };

    const Clip* clip = nullptr;
    std::vector<Target> targets;         // one for each track
    std::map<std::string, Vec2> shifts;  // each node's offset from its rest position, by path
};

}
