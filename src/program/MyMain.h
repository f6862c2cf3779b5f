#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// The start-up component, through which the engine drives the game. It sets up the features, forwards frames and
// pauses to the subsystems, and starts the scene state machine.
class MyMain : public Component {
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;
};

}
