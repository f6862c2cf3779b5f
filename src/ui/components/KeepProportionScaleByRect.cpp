#include "ui/components/KeepProportionScaleByRect.h"

#include <algorithm>
#include <utility>

namespace Game {

void KeepProportionScaleByRect::OnShow() {
    if (!ControllRect) ControllRect = GetNode().Child(0);
    UpdateScale();
    InstallTarget();
}

void KeepProportionScaleByRect::UpdateScale() {
    if (!ControllRect || !IsActiveAndEnabled()) return;
    const Vec2 room = GetNode().Size(), size = ControllRect->Size();
    float scale = MaxScale;
    if (size.x > 0) scale = std::min(scale, room.x / size.x);
    if (size.y > 0) scale = std::min(scale, room.y / size.y);
    scale = std::max(scale, MinScale);
    ControllRect->SetLocalScale({scale, scale, 1});
}

void KeepProportionScaleByRect::InstallTarget() {
    if (!ControllRect) return;
    bool found = false;
    for (auto* target : ControllRect->GetInChildren<KeepProportionScaleByRectTarget>())
        if (target->Controller == this && std::exchange(found, true)) target->RemoveNow();
    if (!found) ControllRect->Attach<KeepProportionScaleByRectTarget>()->Controller = this;
}

void KeepProportionScaleByRectTarget::OnRectChanged() {
    if (Controller)
        Controller->UpdateScale();
    else
        Remove();
}

}
