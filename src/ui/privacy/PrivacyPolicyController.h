#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Asks a new player to accept the privacy policy and the terms of service. Loading waits for it, and only agreeing
// closes it.
class PrivacyPolicyController : public Window<> {
public:
    static constexpr const char* Path = "PrivacyPolicy";

    void PrivateAwake() override;
    void OpenWindowAudio() override {}
    void ClickUIMask() override {}
    bool OnBack() override { return true; }
    void Agree();

private:
    void OnOpen() override;
};

}
