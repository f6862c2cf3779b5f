#include "decoration/world/figures/IsometricObject.h"

#include "decoration/world/figures/Facing.h"
#include "platform/core/Clock.h"
#include "platform/draw/WorldMesh.h"
#include "platform/draw/WorldSprite.h"
#include "platform/scene/Node.h"

namespace Game {

namespace {

// Returns false when there is no renderer of that kind.
template <class Renderer>
bool InitLowerBoundAndHalfWidth(IsometricObject& object) {
    std::vector<Renderer*> renderers = object.GetNode().GetInChildren<Renderer>();
    for (const Renderer* renderer : renderers) {
        Rect bounds = renderer->WorldBounds();
        object.spriteLowerBound = std::max(object.spriteLowerBound, bounds.height / 2);
        object.spriteHalfWidth = std::max(object.spriteHalfWidth, bounds.width / 2);
    }
    return !renderers.empty();
}

}

void IsometricObject::UpdatePosition(Vec2 newPosition) {
    Vec3 position{newPosition, DepthOfFoot(newPosition.y - spriteLowerBound + floorHeight)};
    if (position != GetNode().Position()) GetNode().SetPosition(position);
}

void IsometricObject::CaculatePosition() {
    UpdatePosition(GetNode().Position().XY());
}

Routine IsometricObject::LateUpate() {
    Ref<IsometricObject> self = this;
    co_await EndOfFrame();
    if (self) CaculatePosition();
}

void IsometricObject::InitComponents() {
    if (InitLowerBoundAndHalfWidth<WorldSprite>(*this) || InitLowerBoundAndHalfWidth<WorldMesh>(*this)) return;
    spriteLowerBound = GetNode().Position().y;
    spriteHalfWidth = 1;
}

void CircleMove::OnStart() {
    centerPoint = GetNode().Position();
}

void CircleMove::OnFrame() {
    double phase = angle + Clock::GameTime() * speed;
    Vec3 outwards = Vec3(float(std::cos(phase)), 0, float(std::sin(phase))) * radius;
    GetNode().SetPosition(centerPoint + outwards);
    LookAlong(GetNode(), outwards);
}

}
