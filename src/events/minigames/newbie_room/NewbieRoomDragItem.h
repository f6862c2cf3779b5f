#pragma once
#include "config/FeatureConfig.h"
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"

namespace Config {
struct NewbieRoomNode;
}

namespace Game {

// The loose piece that looks out of the crate. A finger lifts it over the crate's rim and carries it; near its place,
// it is released there, and anywhere else it returns to the crate.
class NewbieRoomDragItem : public Component, public PointerDownReceiver, public PointerUpReceiver, public DragReceiver {
public:
    void Init(Node& mask, Node& aboveMask);
    // Shows the piece at rest. `place` is where it belongs.
    void Show(const Config::NewbieRoomNode& piece, Node& place);
    bool IsCarried() const { return finger >= 0; }

    Callback<> lifted;
    Callback<bool /*isInPlace*/> moved;
    Callback<> returned, placed;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override { OnDrag(event); }
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override {}

private:
    bool IsInPlace() const;

    Ref<Node> insideCrate, aboveCrate;  // inside the crate, and above it
    Ref<Node> targetPosition;
    Vec2 originalPosition, grip;
    float snapDistance = 0;
    int finger = -1;  // that carries it
    bool isDragged = false;
};

}
