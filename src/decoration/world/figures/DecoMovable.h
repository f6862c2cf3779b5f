#pragma once
#include <vector>

#include "decoration/world/figures/DecoMovableGraphic.h"
#include "decoration/world/figures/PathMap.h"

namespace Game {

// The base of what walks along path segments. At each way point it draws one of the segments that MovableTest allows.
class DecoMovable : public Object {
public:
    enum class LiveStatus { In, Living, Out };
    enum class TurningBack { Allowed, Forbidden };  // what happens at a dead end

    bool IsLiving() const { return liveStatus == LiveStatus::Living; }
    int InstancceId() const { return instanceId; }

    virtual DecoMovableGraphic& Graphic() = 0;
    virtual void Update(float deltaTime) = 0;

protected:
    static constexpr float UnitsPerSecond = 0.25f;  // at a moveSpeed of 1

    void UpdateMoving(float deltaTime);
    // These two return false, and keep the current segment, when there is no way on.
    bool MoveNext(TurningBack turningBack);
    bool SelectNextSegment(const PathPoint* beginPoint, const PathPoint* exceptPoint, TurningBack turningBack);

    virtual void ReachTargetPoint(PathPoint& point) = 0;
    virtual void OnMoveToNewSeg() = 0;
    virtual void OnLeaveSeg(PathSegment& segment) = 0;
    virtual void OnMoveNextFailed() {}
    // Returns whether the segment leads from `beginPoint` to anywhere but `exceptPoint`, which may be null.
    virtual bool MovableTest(const PathSegment& segment, const PathPoint* beginPoint,
                             const PathPoint* exceptPoint) const = 0;

    int instanceId = 0;
    LiveStatus liveStatus = LiveStatus::In;
    std::vector<PathSegment> segmentList;
    std::vector<PathSegment*> alternativeList;  // of the last choice
    PathSegment* currentSegment = nullptr;
    bool reverseDirection = false;
    float currentJourney = 0;  // along the current segment, from 0 to about 1
    float moveSpeed = 1;
};

}
