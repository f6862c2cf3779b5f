#include "decoration/world/figures/Figure.h"

#include "platform/animation/Animator.h"

namespace Game {

namespace {
constexpr float StrollSpeed = 1.2f;  // world units a second
constexpr float SteepSlope = 4;      // on a steeper stretch the figure does not turn, or every bend would flip it
}

Figure::Figure(std::string viewPath, std::string walkState) : graphic(std::move(viewPath), std::move(walkState)) {
    static int instances = 0;
    instanceId = ++instances;
    liveStatus = LiveStatus::Living;
}

Figure::~Figure() {
    if (markers) markers->Destroy();
}

void Figure::Update(float deltaTime) {
    if (!graphic.ViewNode() || !graphic.ViewNode()->IsActive()) return;
    graphic.Update(deltaTime);
    if (!IsWalking() || deltaTime <= 0) return;
    UpdateMoving(deltaTime);
    graphic.SortAt(route[currentSegment - segmentList.data() + 1].sortY);
    if (currentJourney >= 1) ReachTargetPoint(*currentSegment->p2);
}

void Figure::Walk(Route way, float pace, Callback<> arrived) {
    Stop();
    if (!graphic.ViewNode() || way.size() < 2) return arrived();
    route = std::move(way);
    onArrival = std::move(arrived);
    markers = Node::Create("Route", graphic.ViewNode()->Parent());
    PathPoint* last = nullptr;
    for (const WayPoint& corner : route) {
        Node* marker = Node::Create("Point", markers.Get());
        marker->SetLocalPosition(corner.position);
        auto* point = marker->Attach<PathPoint>();
        if (last) segmentList.push_back({last, point});
        last = point;
    }
    moveSpeed = pace * StrollSpeed / UnitsPerSecond;
    // Half of the haste goes into longer strides.
    if (Animator* animator = graphic.GetAnimator()) animator->speed = (1 + pace) / 2;
    currentSegment = &segmentList.front();
    currentJourney = 0;
    OnMoveToNewSeg();
}

void Figure::Stop() {
    currentSegment = nullptr;
    alternativeList.clear();
    segmentList.clear();
    onArrival = {};
    if (markers) markers->DestroyNow();
    if (Animator* animator = graphic.GetAnimator()) animator->speed = 1;
}

bool Figure::MovableTest(const PathSegment& segment, const PathPoint* beginPoint, const PathPoint* exceptPoint) const {
    return segment.p1.Get() == beginPoint && segment.p2.Get() != exceptPoint;
}

void Figure::ReachTargetPoint(PathPoint&) {
    if (!MoveNext(TurningBack::Forbidden)) OnMoveNextFailed();
}

void Figure::OnMoveToNewSeg() {
    Vec2 way = currentSegment->p2->Position() - currentSegment->p1->Position();
    graphic.keepsFacing = std::abs(way.y) >= SteepSlope * std::abs(way.x);
}

// A route has no branches, so this is its end.
void Figure::OnMoveNextFailed() {
    Callback<> arrived = onArrival;
    Stop();
    arrived();
}

}
