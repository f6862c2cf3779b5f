#pragma once
#include "framework/Game.h"
#include "framework/SceneFsm.h"
#include "platform/input/Input.h"

namespace Game {

// The animated passage between home and board, and the way into the cleaning game. Its arguments are the next state
// and that state's arguments. Input is locked while a passage runs.
class SceneFsmTransition : public IFsmState {
public:
    StatusType Type() const override { return StatusType::Transition; }
    void Enter(const SceneArguments& arguments) override;
    void Exit() override;

private:
    Routine EnterGameLogic();
    Routine EnterHomeLogic();

    SceneArguments param;
    RoutineHandle passage;
    InputLock lock;
};

}
