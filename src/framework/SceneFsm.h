#pragma once
// Decides which part of the game the player is in: loading, login, home, board and the ways between them. Exactly one
// state is current. A change takes effect at the end of the frame, never inside the call that asks for it.
#include <functional>
#include <memory>
#include <vector>

#include "platform/core/Value.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Framework {

enum class StatusType : int {
    Non,
    Loading,
    Login,
    Game,  // the merge board
    Home,
    BackHome,
    Transition,
    LoadRoom,
    BackLogin,
    LoadWorld,
    FlushGame,  // the cleaning mini-game
};
using SceneArguments = Platform::Value::List;

struct IFsmState {
    virtual ~IFsmState() = default;
    virtual StatusType Type() const = 0;
    virtual void Enter(const SceneArguments& arguments) = 0;
    virtual void Update(float /*deltaTime*/) {}
    virtual void Exit() {}
};

class SceneFsm : public Platform::Component {
public:
    SceneFsm() = default;
    SceneFsm(const SceneFsm&) = delete;
    // None before start-up and after the end.
    static SceneFsm* Get() { return instance.Get(); }
    static StatusType Current() { return instance ? instance->GetCurrSceneType() : StatusType::Non; }

    void AddState(std::unique_ptr<IFsmState> state);
    bool HasState(StatusType type) const;
    // Where a player goes who has just logged in: the world or the room, with its number.
    std::function<std::pair<StatusType, int>()> chooseHome;
    std::function<void()> beforeGame;  // the player chose to play

    void ChangeState(StatusType type, SceneArguments arguments = {});
    StatusType GetCurrSceneType() const { return currentState ? currentState->Type() : StatusType::Non; }
    void StartGame() { ChangeState(StatusType::Loading, {StatusType::Login}); }
    void EnterGame();  // from the login only
    void TransitionGame(bool isMain);
    void BackHome(SceneArguments arguments = {});
    void BackToLogin();

    bool ClientInited = false;  // loading is through since the start or the last return to the login
    bool ClientLogin = false;   // home was reached since then

    void OnCreate() override { instance = this; }
    void OnFrame() override;

private:
    Platform::Routine Change(IFsmState* next, SceneArguments arguments);

    static inline Platform::Ref<SceneFsm> instance;
    std::vector<std::unique_ptr<IFsmState>> states;
    IFsmState* currentState = nullptr;
};

}
