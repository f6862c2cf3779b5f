#include "decoration/world/figures/DecoMovableGraphic.h"

#include "decoration/world/model/DecoManager.h"
#include "platform/animation/SkeletonView.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

Vec2 DecoMovableGraphic::Position() const {
    return isometricMoving ? isometricMoving->GetNode().Position().XY() : Vec2{};
}

void DecoMovableGraphic::SetPosition(Vec2 position) {
    if (isometricMoving) isometricMoving->SetPosition(position);
}

bool DecoMovableGraphic::Visible() const {
    if (!view) return false;
    Vec2 at = WorldToScreen(view->Position(), DecoManager::Instance().GetCamera());
    return at.x + graphicWidth >= 0 && at.x - graphicWidth <= float(Screen::Width()) && at.y + graphicHeight >= 0 &&
           at.y - graphicHeight <= float(Screen::Height());
}

void DecoMovableGraphic::Update(float deltaTime) {
    constexpr float CheckPeriod = 0.1f;
    if (!skeletons.empty() && !skeletons.front()) return;
    if (visibleCheckTick <= CheckPeriod) {
        visibleCheckTick += deltaTime;
        return;
    }
    visibleCheckTick = 0;
    if (Visible() == isVisible) return;
    isVisible = !isVisible;
    ShowGraphic(isVisible);
    EnableAnimator(isVisible, Skeletons::Too);
    OnShowGraphic(isVisible);
}

void DecoMovableGraphic::Leave() {
    if (!skeletons.empty() && skeletons.front()) skeletons.front()->GetNode().SetActive(true);
    if (!isometricMoving) return;
    isometricMoving->GetNode().SetActive(false);
    isometricMoving->GetNode().Destroy();
}

}
