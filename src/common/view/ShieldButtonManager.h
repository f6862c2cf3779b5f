#pragma once
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Clock.h"
#include "platform/widgets/Button.h"

namespace Game {

// Disables single buttons for a second of real time, also outside of windows.
class ShieldButtonManager : public Manager<ShieldButtonManager> {
public:
    // Without `isRecover` the button stays disabled until the caller enables it.
    void RegisteredButton(Button* button, bool isRecover = true) {
        if (!button) return;
        button->SetInteractable(false);
        if (!isRecover) return;
        std::erase_if(resting, [&](const Rest& rest) { return rest.button == button; });
        resting.push_back({button, Clock::RealTime()});
    }
    void Destroy() { resting.clear(); }  // disabled buttons stay disabled

    void OnFrame() override {
        std::erase_if(resting, [now = Clock::RealTime()](const Rest& rest) {
            if (now - rest.since < 1) return false;
            if (rest.button) rest.button->SetInteractable(true);
            return true;
        });
    }

private:
    struct Rest {
        Ref<Button> button;
        double since;
    };
    std::vector<Rest> resting;
};

}
