#include "platform/widgets/Button.h"

namespace Platform {

void Button::OnPointerDown(PointerEvent&) {}
void Button::OnPointerUp(PointerEvent&) {}

void Button::OnClick(PointerEvent&) {
    if (CanBeUsed()) clicked.Raise();
}

}
