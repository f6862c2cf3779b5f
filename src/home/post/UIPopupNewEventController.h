#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Shows the server's announcement with its picture, and leads to the app store.
class UIPopupNewEventController : public Window<> {
public:
    void PrivateAwake() override;
    void OnCloseWindow(bool destroy) override;
};

}
