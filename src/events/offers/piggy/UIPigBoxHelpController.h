#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Explains the piggy bank. Its buttons do nothing until it has finished opening.
class UIPigBoxHelpController : public Window<> {
    void PrivateAwake() override;
    void OnOpen() override;
};

}
