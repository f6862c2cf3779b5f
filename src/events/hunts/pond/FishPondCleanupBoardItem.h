#pragma once
#include <string_view>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

class FishPondCleanupModel;

// A cell of the pond: weed and a pad that asks for something, or clear water. Fog hides it until the player takes a
// look.
class FishPondCleanupBoardItem : public Component {
public:
    void SetData(const FishPondCleanupModel& pond, int cell);
    void UpdateStatus();
    void ShowTidy();

    Routine PlayAni(std::string_view state);
    Routine LiftFog();

private:
    const FishPondCleanupModel* model = nullptr;
    int index = 0;
};

}
