#include "ui/components/CKScrollView.h"

#include <vector>

#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "ui/components/CKEmptyButton.h"

namespace Game {

void CKScrollView::OnPointerDown(PointerEvent& event) {
    IsTouched = true;
    touchPoint = event.position;
    touchTime = Clock::RealTime();
    OnTapScreen();
}

void CKScrollView::OnPointerUp(PointerEvent& event) {
    IsTouched = false;
    if (Input::IsLocked()) return;  // the lock has ended the press, not the player
    if ((Clock::RealTime() - touchTime) * 1000 < MinTapTime) return;
    if ((event.position - touchPoint).Length() < MaxTapDistance) OnPointerClick(event);
}

void CKScrollView::OnPointerClick(const PointerEvent& event) {
    std::vector<Ref<CKEmptyButton>> buttons;
    for (const Hit& hit : HitAll(event.position)) buttons.emplace_back(hit.node->Get<CKEmptyButton>());
    for (const auto& button : buttons)
        if (button) button->OnClick();
}

}
