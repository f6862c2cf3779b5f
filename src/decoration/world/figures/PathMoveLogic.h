#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Platform {
class Animator;
class SkeletonView;
}

namespace Game {

struct RT_PathInfo;
struct RT_PathSegment;

// Moves its node along a recorded path for ever, one point a frame. Without a path the node stays where it is.
class PathMoveLogic : public Component {
public:
    std::string pathId;  // empty: the name of the node
    bool is3DWorld = false;

    void InitPath();

    void OnCreate() override { InitPath(); }
    void OnFrame() override;

private:
    const RT_PathSegment& CurSegment() const;
    bool Waits();
    void LeaveFinishedSegment();
    void Play(const std::string& animation);
    void TurnChildren();

    const RT_PathInfo* pathInfo = nullptr;  // null unless it has segments
    size_t segmentIndex = 0, pointIndex = 0;
    float waitTime = 0, localZ = 0;
    Ref<SkeletonView> skeletonAnimation;
    Ref<Animator> animator;
};

}
