#include "game/merge/board/FocusLogic.h"

#include "platform/animation/Animator.h"

namespace Game {

void FocusLogic::OnCreate() {
    styleNormal = GetNode().Find("Style");
    styleGray = GetNode().Find("StyleGray");
    if (styleGray) styleGray->SetActive(false);
}

void FocusLogic::Focus(Vec3 position, bool isMax) {
    GetNode().SetLocalPosition(position);
    GetNode().SetActive(true);
    if (auto* animator = GetNode().Get<Animator>()) animator->Play("appear");
    if (styleNormal) styleNormal->SetActive(!isMax);
    if (styleGray) styleGray->SetActive(isMax);
}

void FocusLogic::Hide() {
    GetNode().SetActive(false);
}

}
