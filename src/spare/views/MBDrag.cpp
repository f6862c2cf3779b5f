#include "spare/views/MBDrag.h"

#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

void MBDrag::OnDrag(PointerEvent& event) {
    if (!isDragging || !screenOrigin) return;
    Vec3 position = screenOrigin->ToWorld(event.position / Screen::PixelsPerUnit());
    GetNode().SetPosition({position.x, position.y, GetNode().Position().z});
    if (IsInTarget() != isInTarget) onEnterExitTarget(isInTarget = !isInTarget);
}

void MBDrag::OnEndDrag(PointerEvent&) {
    isDragging = isInTarget = false;
    if (target) onDragEnd(IsInTarget());
    GetNode().SetLocalPosition({});
}

bool MBDrag::IsInTarget() const {
    return target && target->LocalRect().Contains(target->ToLocal(GetNode().Position()).XY());
}

}
