#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

// Gives its node a depth that grows with its height on the screen, so that what stands lower is drawn in front.
class IsometricObject : public Component {
public:
    float floorHeight = 0;       // a raised floor pushes it back
    float spriteLowerBound = 0;  // from the foot up to the node
    float spriteHalfWidth = 0;

    void UpdatePosition(Vec2 newPosition);
    void CaculatePosition();
    Routine LateUpate();    // sorts once, at the end of this frame
    void InitComponents();  // measures pictures whose pivot is their middle
};

// Keeps the depth right however the node is moved.
class IsometricMoving : public IsometricObject {
public:
    bool dirIsFront = false, dirIsLeft = false;

    void SetPosition(Vec2 newPosition) { UpdatePosition(newPosition); }
    void OnLate() override { CaculatePosition(); }
};

// Circles around the place where it started, in the x-z plane, and looks outwards.
class CircleMove : public Component {
public:
    float radius = 5, speed = 1, angle = 0;  // radians

    void OnStart() override;
    void OnFrame() override;

private:
    Vec3 centerPoint;
};

}
