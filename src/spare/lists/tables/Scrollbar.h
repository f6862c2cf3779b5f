#pragma once
#include <algorithm>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

// A track whose first child is a handle that shows the visible share of a list and can be dragged. It runs along the
// node's longer side; the value 0 is left or bottom.
class Scrollbar : public Component, public DragReceiver {
public:
    CallbackList<float> changed;

    float Value() const { return value; }
    float Size() const { return size; }
    void SetSize(float share) {
        size = std::clamp(share, 0.f, 1.f);
        PlaceHandle();
    }
    void SetValue(float share) {
        if (share == value) return;
        value = share;
        PlaceHandle();
        changed.Raise(share);
    }

    // A handle that is grabbed stays below the finger; elsewhere on the track its middle comes to the finger.
    void OnBeginDrag(PointerEvent& event) override {
        grip = ShareAt(event.pressPosition) - HandleStart();
        if (grip < 0 || grip > HandleShare()) grip = HandleShare() / 2;
    }
    void OnEndDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override {
        if (HandleShare() < 1) SetValue(std::clamp((ShareAt(event.position) - grip) / (1 - HandleShare()), 0.f, 1.f));
    }

private:
    Axis TrackAxis() const { return GetNode().Size().x > GetNode().Size().y ? Axis::X : Axis::Y; }
    float HandleShare() const { return std::max(size, 0.15f); }  // a finger can still hold it
    float HandleStart() const { return std::clamp(value, 0.f, 1.f) * (1 - HandleShare()); }
    float ShareAt(Vec2 screenPoint) const {
        Rect track = GetNode().LocalRect();
        Vec2 point = ScreenToLocal(screenPoint, GetNode()) - Vec2{track.x, track.y};
        return Along(point, TrackAxis()) / Along(track.Size(), TrackAxis());
    }
    void PlaceHandle() {
        Node* handle = GetNode().Child(0);
        if (!handle) return;
        Vec2 min{0, 0}, max{1, 1};
        Along(min, TrackAxis()) = HandleStart();
        Along(max, TrackAxis()) = Along(min, TrackAxis()) + HandleShare();
        handle->SetAnchors(min, max);
        handle->SetOffsets({}, {});
    }

    float value = 0, size = 1;
    float grip = 0;  // from the handle's start to the finger, as a share of the track
};

}
