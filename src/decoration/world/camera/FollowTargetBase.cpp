#include "decoration/world/camera/FollowTargetBase.h"

#include "decoration/world/model/DecoManager.h"
#include "home/window/UIHomeMainController.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

void FollowTargetBase::FollowTarget(Node* target, Vec3 diff) {
    targetTransform = target;
    offset = diff;
    GetNode().SetLocalScale(Vec3{orgScale, orgScale, 0});
}

Vec3 FollowTargetBase::PlaceOnScreen(Vec3 worldPosition) {
    return ScreenToWorld(WorldToScreen(worldPosition, DecoManager::Instance().GetCamera())).XY();
}

std::optional<float> FollowTargetBase::CountersEdge() const {
    const Node* home = UIHomeMainController::GetRootTransform();
    if (!home) return std::nullopt;
    const Node& top = home->Child("Views/MainGroup/TopGroup");
    return GetNode().Parent()->ToLocal(top.ToWorld({0, top.LocalRect().y, 0})).y;
}

void FollowTargetBase::OnLate() {
    if (!targetTransform || !DecoManager::Instance().EnableUpdate) return;
    Vec3 position = targetTransform->Position();
    if (!targetTransform->GetInParents<Canvas>()) position = PlaceOnScreen(position + offset);
    position = KeepClear(position);
    if (position != GetNode().Position()) GetNode().SetPosition(position);
}

}
