#include "decoration/world/camera/FollowTargetBase.h"

#include "common/events/EventEnum.h"
#include "decoration/world/model/DecoManager.h"
#include "home/window/UIHomeMainController.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/time/Tween.h"

namespace Game {

void FollowTargetBase::FollowTarget(Node* target, Vec3 diff) {
    targetTransform = target;
    offset = diff;
    GetNode().SetLocalScale(Vec3{orgScale, orgScale, 0});
}

void FollowTargetBase::FadeWithBubbles() {
    GetNode().Require<CanvasGroup>();
    EventEnum::SHOW_BUILD_BUBBLE.Listen({this, [this](bool shown, bool) {
                                             constexpr float seconds = 0.3f;
                                             Tween::KillOf(&GetNode());
                                             Tween::Fade(GetNode(), shown ? 1 : 0, seconds);
                                         }});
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
