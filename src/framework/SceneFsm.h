#pragma once
// Decides which part of the game the player is in: loading, login, home, board and the ways between them. Exactly one
// state is current. A change takes effect at the end of the frame, never inside the call that asks for it.
#include <memory>
#include <utility>
#include <vector>

#include "framework/Replaceable.h"
#include "platform/core/Callback.h"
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

// Decides where a player goes after logging in.
class HomeChoice : public Replaceable<HomeChoice> {
public:
    // Returns the state that loads the world or the room, and the number of that world or room.
    virtual std::pair<StatusType, int> Choose() const { return {StatusType::LoadWorld, 1}; }
};

class SceneFsm : public Platform::Component {
public:
    SceneFsm() = default;
    SceneFsm(const SceneFsm&) = delete;
    // Returns null before start-up and after the end.
    static SceneFsm* Get() { return instance.Get(); }
    static StatusType Current() { return instance ? instance->GetCurrSceneType() : StatusType::Non; }
    // The home screen stands still: after the login, or after the way back from the board.
    static bool IsAtHome() { return Current() == StatusType::Home || Current() == StatusType::BackHome; }
    // Numbers the stays in a scene. It changes at the moment when the player chooses to leave, so whatever began for
    // one stay compares it before it opens a window.
    static int Stay() { return instance ? instance->stays : 0; }

    void AddState(std::unique_ptr<IFsmState> state);
    bool HasState(StatusType type) const;
    Platform::CallbackList<> beforeGame;  // raised when the player chooses to go to the board

    void ChangeState(StatusType type, SceneArguments arguments = {});
    StatusType GetCurrSceneType() const { return currentState ? currentState->Type() : StatusType::Non; }
    void StartGame() { ChangeState(StatusType::Loading, {StatusType::Login}); }
    void EnterGame();  // does nothing unless the state is a login state
    void TransitionGame(bool isMain);
    void BackHome(SceneArguments arguments = {});
    void BackToLogin();

    bool ClientInited = false;  // loading has finished since the start or the last return to the login
    bool ClientLogin = false;   // home was reached since then

    void OnCreate() override { instance = this; }
    void OnFrame() override;

private:
    Platform::Routine Change(IFsmState* next, SceneArguments arguments);

    static inline Platform::Ref<SceneFsm> instance;
    std::vector<std::unique_ptr<IFsmState>> states;
    IFsmState* currentState = nullptr;
    int stays = 0;
};

}
