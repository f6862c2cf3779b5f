#pragma once
#include "decoration/world/figures/DecoMovable.h"
#include "decoration/world/figures/FigureGraphic.h"
#include "decoration/world/figures/Footpaths.h"

namespace Game {

// The body of a character, which can walk a route. PlayerManager owns and steps it; its state tells it where to go.
class Figure : public DecoMovable {
public:
    Figure(std::string viewPath, std::string walkState);
    ~Figure() override;

    FigureGraphic& Graphic() override { return graphic; }
    void Update(float deltaTime) override;

    // The route is in the space of the view's parent. `pace` 1 is a stroll. A walk that is stopped does not call back.
    void Walk(Route route, float pace, Callback<> arrived);
    void Stop();
    bool IsWalking() const { return currentSegment != nullptr; }

private:
    void ReachTargetPoint(PathPoint& point) override;
    void OnMoveToNewSeg() override;
    void OnLeaveSeg(PathSegment& segment) override { segment.CacheDic.clear(); }
    void OnMoveNextFailed() override;
    bool MovableTest(const PathSegment& segment, const PathPoint* beginPoint,
                     const PathPoint* exceptPoint) const override;

    FigureGraphic graphic;
    Route route;
    Ref<Node> markers;  // the parent of the route's path points
    Callback<> onArrival;
};

}
