#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"

namespace Game {

// Lets its view follow the finger, tells when it enters or leaves a target, and puts it back when it is released.
class MBDrag : public Component, public DragReceiver {
public:
    Ref<Node> target;
    Ref<Node> screenOrigin;  // lies at the lower left corner of the screen
    Callback<bool /*isInTarget*/> onDragEnd, onEnterExitTarget;

    void OnBeginDrag(PointerEvent&) override { isDragging = true; }
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override;

private:
    bool IsInTarget() const;

    bool isDragging = false, isInTarget = false;
};

}
