#include "decoration/world/figures/FigureGraphic.h"

#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

namespace {
constexpr float LeftAngle = 180, AboutTurnSeconds = 0.15f, SetOffSeconds = 0.12f;
}

void FigureGraphic::OnLoad() {
    if (!view) return;
    view->EnsureCreated();
    isometricMoving = view->Require<IsometricMoving>();
    if (auto animators = view->GetInChildren<Animator>(); !animators.empty()) {
        animator = animators.front();
        animator->resumes = true;
    }
    // A fast swipe covers about this much between two tests of the visibility.
    graphicWidth = graphicHeight = float(Screen::Height());
}

void FigureGraphic::SetHidden(bool hidden) {
    isHidden = hidden;
    ShowGraphic(isVisible && !isHidden);
}

void FigureGraphic::OnShowGraphic(bool show) {
    SetHidden(isHidden);
    if (animator) animator->SetEnabled(show);
}

void FigureGraphic::Turn(Vec3 angles, float seconds) {
    if (!view) return;
    turning.Kill();
    isometricMoving->dirIsLeft = std::abs(std::remainder(angles.y, 2 * LeftAngle)) > LeftAngle / 2;
    if (seconds > 0)
        turning = Tween::Rotate(*view, angles, seconds);
    else
        view->SetLocalAngles(angles);
}

void FigureGraphic::SortAt(float y) {
    if (view) isometricMoving->floorHeight = y > 0 ? y - view->LocalPosition().y : 0;
}

bool FigureGraphic::SetDirection(bool isLeft, bool isFront) {
    if (!view) return false;
    isometricMoving->dirIsFront = isFront;
    if (!keepsFacing && isLeft != isometricMoving->dirIsLeft) Turn({0, isLeft ? LeftAngle : 0, 0}, AboutTurnSeconds);
    return animator && animator->CurrentState() != walkState;
}

void FigureGraphic::PlayMoving() {
    if (animator) animator->CrossFade(walkState, SetOffSeconds);
}

}
