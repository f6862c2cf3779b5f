#include "decoration/world/figures/PathMoveLogic.h"

#include "decoration/world/figures/Facing.h"
#include "decoration/world/figures/PathMapConfigManager.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Clock.h"
#include "platform/scene/Node.h"

namespace Game {

namespace {

template <class T>
T* FirstBelow(const Node& node) {
    std::vector<T*> all = node.GetInChildren<T>();
    return all.empty() ? nullptr : all.front();
}

Vec3 VectorOf(const RT_Point& point) {
    return {point.x, point.y, point.z};
}

}

const RT_PathSegment& PathMoveLogic::CurSegment() const {
    return pathInfo->segmentLists[segmentIndex];
}

void PathMoveLogic::InitPath() {
    Node& node = GetNode();
    pathInfo = PathMapConfigManager::Instance().GetPathInfo(pathId.empty() ? node.Name() : pathId);
    if (pathInfo && pathInfo->segmentLists.empty()) pathInfo = nullptr;
    segmentIndex = pointIndex = 0;
    skeletonAnimation = FirstBelow<SkeletonView>(node);
    animator = FirstBelow<Animator>(node);
    if (pathInfo) {
        if (!CurSegment().points.empty()) node.SetPosition(VectorOf(CurSegment().points[0]));
        Play(CurSegment().defaultAnimName);
        TurnChildren();
    }
    localZ = node.Position().z;
}

void PathMoveLogic::OnFrame() {
    if (!pathInfo) return;
    if (pointIndex == 0) {
        if (Waits()) return Play(CurSegment().defaultAnimName);
        Play(CurSegment().playAnimName);
        TurnChildren();
    }
    LeaveFinishedSegment();
    const RT_PathSegment& segment = CurSegment();
    if (segment.points.empty()) return;
    const RT_Point& point = segment.points[pointIndex++];
    LeaveFinishedSegment();

    Node& node = GetNode();
    Vec3 oldPosition = node.Position();
    node.SetPosition({point.x, point.y, localZ});
    if (segment.autoRotation && is3DWorld)
        LookAlong(node, node.Position() - oldPosition);
    else
        node.SetLocalAngle(segment.autoRotation ? float(point.angle) : 0);
}

bool PathMoveLogic::Waits() {
    waitTime += float(Clock::FrameTime());
    if (waitTime < CurSegment().waitTime) return true;
    waitTime = 0;
    return false;
}

void PathMoveLogic::LeaveFinishedSegment() {
    if (pointIndex < CurSegment().points.size()) return;
    segmentIndex = (segmentIndex + 1) % pathInfo->segmentLists.size();
    pointIndex = 0;
}

// What plays already goes on, or it would never get past its first frame during a wait.
void PathMoveLogic::Play(const std::string& animation) {
    if (animation.empty()) return;
    if (skeletonAnimation) {
        if (auto playing = skeletonAnimation->Current(0); playing && playing->name == animation) return;
        skeletonAnimation->Set(0, animation, /*loop=*/true);
        skeletonAnimation->Advance(0);
    }
    if (animator && animator->CurrentState() != animation) animator->Play(animation);
}

void PathMoveLogic::TurnChildren() {
    for (Node* child : GetNode().Children()) child->SetLocalAngles(VectorOf(CurSegment().rotateAngle));
}

}
