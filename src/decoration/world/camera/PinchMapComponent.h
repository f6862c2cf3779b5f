#pragma once
#include "decoration/world/model/DecoWorld.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Node.h"

namespace Game {

// Moves and zooms the world camera: drags with inertia, pinch, wheel, and the timed moves that others ask for. It keeps
// the view between its child nodes MinPosition and MaxPosition. A scale of 1 is OriginCameraSize; more shows more.
class PinchMapComponent : public Component {
public:
    // A finger keeps its speed while it rests and glides briefly; a mouse stops when it rests and glides longer.
    enum class Pointer { Finger, Mouse };

    Ref<DecoWorld> World;
    Ref<Node> FinishPosition;
    Pointer pointer = Pointer::Mouse;
    float MinCameraSize = 4, MaxCameraSize = 10, OriginCameraSize = 7;

    float CurrentCameraScale() const { return Size() / OriginCameraSize; }
    float OriginScale() const { return originScale; }
    float GetRelativeCameraScale() const;  // -1 nearest, 0 at scale 1, 1 farthest
    void SetMaxCameraSize(float size) { MaxCameraSize = size; }

    // Moves. `onFinish` runs exactly once, also when another move or Reset ends this one early.
    void FocusPosition(Vec2 position, float scale, float seconds, Callback<> onFinish = {});
    void FocusDefaultCameraSize(Callback<> onFinish);
    void FocusTargetPosition(Vec2 position, float scale);  // at once
    void UpdateTargetPosition(Vec2 position) { targetPosition = position; }
    bool IsFocusing() const { return focusEnable; }
    void Reset();

    // Bounds.
    Vec2 BoundaryPosition(Vec2 position, float scale) const;
    void BoundLimit();
    void CheckScaleRebound();  // eases a size beyond the limits back by one frame's worth

    // The first arrival, or the scene as it is afterwards.
    void PlayOpenAni();
    void PlayNormalAni();

    void OnCreate() override;
    void OnFrame() override;

private:
    float Size() const { return camera->OrthographicSize(); }
    Vec2 Centre() const { return camera->GetNode().Position().XY(); }
    void SetCentre(Vec2 position);
    void StepFocus(float seconds);
    void AbandonFocus();
    bool TakesInput() const;
    void ReadInput(float seconds);
    void Pan(float seconds);
    void Zoom(float size);
    void Resize(float size);
    float WholeWorldSize() const;

    Ref<Camera> camera;
    Vec2 minPosition, maxPosition;
    Vec2 moveSpeed;            // of the pointer over the ground, world units a second
    bool holdsGround = false;  // a drag goes on when the finger passes over a widget

    bool focusEnable = false;
    float focusTime = 1, focusEscapeTime = 0;
    Vec2 originPosition, targetPosition;
    float originScale = 0, targetScale = 0;
    Callback<> completeCallback;
};

}
