#pragma once
// The two states in which the player is at home. Code that asks whether the player is at home must accept both.
#include "framework/Game.h"
#include "framework/SceneFsm.h"

namespace Game {

// Entered once per login. The first entry of a save writes its defaults and plays the opening.
class SceneFsmHome : public IFsmState {
public:
    StatusType Type() const override { return StatusType::Home; }
    void Enter(const SceneArguments& arguments) override;
    void Update(float deltaTime) override;
    void Exit() override;
};

// Entered on each return from the board. Its optional argument is a room node whose bubble is to be selected.
class SceneFsmBackHome : public IFsmState {
public:
    StatusType Type() const override { return StatusType::BackHome; }
    void Enter(const SceneArguments& arguments) override;
    void Update(float deltaTime) override;
    void Exit() override;

private:
    RoutineHandle sequence;
};

}
