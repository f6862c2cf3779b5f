#pragma once
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/widgets/Control.h"

namespace Platform {

// Something to tap. Of nested buttons only the innermost hears the tap.
//   button->clicked.Add({this, &ShopWindow::Close});
// While it is pressed it and all below it are drawn darker and a little smaller; its scale and colours stay as they
// are.
class Button : public Control, public PointerDownReceiver, public PointerUpReceiver, public ClickReceiver {
public:
    CallbackList<> clicked;  // in order of adding
    bool showsPress = true;

    void OnPointerDown(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override;
    void OnClick(PointerEvent&) override;

private:
    class PressMotion;
};

}
