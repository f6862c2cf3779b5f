#pragma once
#include "ui/windows/UIWindow.h"

namespace Game {

// Explains the bag, once.
class UIPopupNoBackpackController : public UIWindowController {
public:
    void PrivateAwake() override {
        for (const char* button : {"Root/WindowsGroup/ButtonClose", "Root/WindowsGroup/ButtonStart"})
            BindClick(button, [this](Node&) { AnimCloseWindow(); });
    }
};

}
