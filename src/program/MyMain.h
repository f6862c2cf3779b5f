#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"
#include "sdk/asset/ResourceUpdate.h"

namespace Game {

// What the engine runs: sets the game up, hands frames and pauses on to its subsystems, and brings it to its first
// screen.
class MyMain : public Component {
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;

private:
    void AddSubSystems();
    void AddManagers();
    void PrepareResources();
    void LoadTables(ResourceUpdate::Result);
    void BeginPlay();
    Routine BeginAnew(bool hasPlayer);
};

}
