#pragma once
#include <map>
#include <string>
#include <vector>

#include "platform/animation/Clip.h"
#include "platform/core/Math.h"
#include "platform/core/Object.h"

namespace Platform {

// Puts the nodes below a root into the poses of a clip, one clip at a time. Whoever owns it keeps the time.
class ClipPlayer {
public:
    ClipPlayer() = default;
    ClipPlayer(const ClipPlayer& other) : shifts(other.shifts) {}  // a copy finds its own nodes
    ClipPlayer& operator=(const ClipPlayer&) = delete;

    void Begin(Node& root, const Clip& newClip);
    // `share`: how much of the clip counts against the pose in which it began; below 1 while one clip fades into
    // another.
    void Pose(double time, float share = 1);

private:
    struct Target {
        Ref<Node> node;
        Clip::Values before{};
    };

    const Clip* clip = nullptr;
    std::vector<Target> targets;         // one for each track
    std::map<std::string, Vec2> shifts;  // by path: how far nodes are away from where they belong
};

}
