#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "sdk/core/IPrivacyResponsor.h"
#include "sdk/native/SableNativeBridge.h"

namespace Game {

// Deals with the device as the game comes and goes: the frame rate, the screen's sleep, reminders and native sounds.
// It sits beside MyMain for the whole run.
class GameMain : public Component, public IPrivacyResponsor {
public:
    void OnCreate() override;
    void OnFocus(bool hasFocus) override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnPrivacyAccepted(const std::string& message) override;

    ScreenOrientation DeviceOrientation = ScreenOrientation::Portrait;  // Nothing reads it; ask the native bridge.
};

}
