#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"
#include "sdk/asset/ResourceUpdate.h"

namespace Game {

// The start-up component, through which the engine drives the game. It sets up the features, forwards frames and
// pauses to the subsystems, and leads to the first screen.
class MyMain : public Component {
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;

private:
    void PrepareResources();
    void Load(ResourceUpdate::Result);
    void ShowFirstScreen();
    Routine ChangePlayer(bool hasPlayer);
};

}
