#pragma once
#include "platform/widgets/Button.h"

namespace Game::ShieldButtonManager {

// Lets a button rest for a second of real time, also outside of windows. Without `isRecover` it stays disabled until
// the caller enables it.
inline void RegisteredButton(Platform::Button* button, bool isRecover = true) {
    if (!button) return;
    if (isRecover)
        button->Rest(1);
    else
        button->SetInteractable(false);
}

}
