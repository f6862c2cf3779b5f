#pragma once
#include <string>
#include <string_view>

#include "platform/time/Timers.h"
#include "ui/windows/Window.h"

namespace Game {

struct TextFlyArgs {
    std::string key;  // of a first message, if there is one
};

// Lets up to ten messages float away, and closes five seconds after the last.
class UIPublicTextFlyController : public Window<TextFlyArgs> {
public:
    static void Popup(std::string_view) {}  // Floating messages are switched off: this opens nothing.
    void OnPopup(std::string_view key);

private:
    void PrivateAwake() override { Child("Animator").SetActive(false); }
    void OnOpen() override;

    TimerHandle lateClose;
    int curCount = 0;
};

}
