#include "decoration/world/figures/DecoMovable.h"

#include "platform/core/Guard.h"
#include "platform/core/Random.h"

namespace Game {

void DecoMovable::UpdateMoving(float deltaTime) {
    if (!currentSegment || !currentSegment->p1 || !currentSegment->p2) return;
    DecoMovableGraphic& view = Graphic();
    Vec2 before = view.Position();
    Vec2 after = PathMap::GetBezierPointWithDistance(currentSegment, before, currentJourney,
                                                     deltaTime * UnitsPerSecond * moveSpeed, reverseDirection);
    view.SetPosition(after);
    auto along = [step = after - before](Vec2 axis) { return step.x * axis.x + step.y * axis.y; };
    if (view.SetDirection(/*isLeft=*/along(view.Front()) < 0, /*isFront=*/along(view.Up()) > 0)) view.PlayMoving();
}

bool DecoMovable::MoveNext(TurningBack turningBack) {
    PathSegment* left = currentSegment;
    if (!left || !SelectNextSegment(left->GetEnd(reverseDirection), left->GetBegin(reverseDirection), turningBack))
        return false;
    currentJourney = 0;
    if (PathPoint* end = currentSegment->GetEnd(reverseDirection)) end->Order();
    OnLeaveSeg(*left);
    OnMoveToNewSeg();
    return true;
}

bool DecoMovable::SelectNextSegment(const PathPoint* beginPoint, const PathPoint* exceptPoint,
                                    TurningBack turningBack) {
    auto collect = [&](const PathPoint* except) {
        for (PathSegment& segment : segmentList)
            if (MovableTest(segment, beginPoint, except)) alternativeList.push_back(&segment);
    };
    alternativeList.clear();
    bool isComplete = false;
    Guarded("the choice of a path segment", [&] {
        collect(exceptPoint);
        if (alternativeList.empty() && turningBack == TurningBack::Allowed) collect(nullptr);
        isComplete = true;
    });
    if (!isComplete || alternativeList.empty()) return false;
    int count = int(alternativeList.size());
    currentSegment = alternativeList[count > 1 ? Random::Shared().Int(0, count) : 0];
    reverseDirection = currentSegment->p2.Get() == beginPoint;
    return true;
}

}
