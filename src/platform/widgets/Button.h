#pragma once
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/widgets/Control.h"

namespace Platform {

// A button. When buttons are nested, only the innermost gets the click.
//   button->clicked.Add({this, &ShopWindow::Close});
// While pressed, its subtree is drawn darker and slightly smaller; its transform and colours do not change.
class Button : public Control, public PointerDownReceiver, public PointerUpReceiver, public ClickReceiver {
public:
    CallbackList<> clicked;     // in order of adding
    CallbackList<> afterClick;  // for what belongs to the button, whoever binds `clicked` anew
    bool showsPress = true;

    void OnPointerDown(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override;
    void OnClick(PointerEvent&) override;

private:
    class PressMotion;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::Button>();
