#pragma once
// What happens when the player comes home: tutorial steps, announcements and pop-ups. Start the routines with
// StartShared. Lower storeys reach them through SceneHooks.
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"

namespace Game {

class BackHomeControl {
public:
    enum class Arrival { Login, Return };
    static constexpr int NoRoomNode = -1;

    // Runs the tutorial check and the pop-ups, or selects the bubble of a room node.
    static Routine BackHome(int doitRoomNodeId);
    static Routine GuideLogic(Arrival arrival);
    static bool CheckMainGuide(Arrival arrival);  // starts the most urgent step and returns true, if there is one
    static Routine NewEventLogic();               // shows a due announcement and waits while it is open
    static Routine LevelUpPopUIViewLogic(Callback<> action);
    static void BackButtonQuickApp();  // asks whether to quit
};

}
