#pragma once
// The states that load what the home screen shows. Their arguments are the next state, the id of the world or room,
// and the next state's arguments.
#include <optional>

#include "framework/Game.h"
#include "framework/SceneFsm.h"

namespace Game {

// What the two have in common. After a return to the login it runs the loading sequence again first.
class LoadSceneState : public IFsmState, public Object {
public:
    LoadSceneState();
    void Enter(const SceneArguments& arguments) override;
    void Update(float deltaTime) override;
    void Exit() override;

protected:
    virtual void Load(int id) = 0;
    virtual bool IsReady() const = 0;

    std::optional<int> sceneId;

private:
    void LoadingFinish();
    void TransitionLogic();

    enum class Phase { Idle, Configuration, Scene } phase = Phase::Idle;
    StatusType nextSceneType = StatusType::Home;
    SceneArguments param;
    float waited = 0;  // seconds
};

class SceneFsmLoadWorld : public LoadSceneState {
public:
    StatusType Type() const override { return StatusType::LoadWorld; }
    void Enter(const SceneArguments& arguments) override;
    void Exit() override;

private:
    void Load(int worldId) override;
    bool IsReady() const override;
};

class SceneFsmLoadRoom : public LoadSceneState {
public:
    StatusType Type() const override { return StatusType::LoadRoom; }

private:
    void Load(int roomId) override;
    bool IsReady() const override;
};

}
