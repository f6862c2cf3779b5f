#pragma once
// The states in which the player plays: the merge board and the cleaning game.
#include "framework/Game.h"
#include "framework/SceneFsm.h"
#include "platform/time/Routine.h"
#include "platform/time/Timers.h"

namespace Game {

// Shows the board's entry pop-ups, then checks every two seconds whether another one is due.
class SceneFsmGame : public IFsmState, public Object {
public:
    StatusType Type() const override { return StatusType::Game; }
    void Enter(const SceneArguments&) override;
    void Exit() override;

private:
    Routine EnterGameLogic();

    RoutineHandle entry;
    TimerHandle timerControl;
};

// Hands the screen to the cleaning game. Its argument is that game's parameter record.
class SceneFsmFlushGame : public IFsmState {
public:
    StatusType Type() const override { return StatusType::FlushGame; }
    void Enter(const SceneArguments& arguments) override;
    void Update(float deltaTime) override;
    void Exit() override;
};

}
