#pragma once
// The states from the start to the login, and the way back to it.
#include "framework/Game.h"
#include "framework/SceneFsm.h"
#include "sdk/api/StartPatience.h"

namespace Game {

// Runs the loading sequence, once per run. Its arguments are the next state and that state's arguments.
class SceneFsmLoading : public IFsmState, public Object {
public:
    SceneFsmLoading();
    StatusType Type() const override { return StatusType::Loading; }
    void Enter(const SceneArguments& arguments) override;

private:
    void LoadingFinish();

    StatusType nextType = StatusType::Login;
    SceneArguments nextArguments;
};

// Logs in behind the loading screen, and shows the login window if that fails or nobody answers.
class SceneFsmLogin : public IFsmState, public Object {
public:
    StatusType Type() const override { return StatusType::Login; }
    void Enter(const SceneArguments&) override;
    void Update(float deltaTime) override;
    void Exit() override;

private:
    void OnLogin(bool success);
    void ShowLoginWindow();

    Sdk::StartPatience patience;
};

// Tears the running game down and shows the login window. Loading runs again after the next login.
class SceneFsmBackLogin : public IFsmState {
public:
    StatusType Type() const override { return StatusType::BackLogin; }
    void Enter(const SceneArguments&) override;
    void Exit() override;
};

}
