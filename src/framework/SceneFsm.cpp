#include "framework/SceneFsm.h"

#include <algorithm>
#include <utility>

#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"

namespace Framework {

using namespace Platform;

void SceneFsm::AddState(std::unique_ptr<IFsmState> state) {
    states.push_back(std::move(state));
}

bool SceneFsm::HasState(StatusType type) const {
    return std::ranges::any_of(states, [type](const auto& state) { return state->Type() == type; });
}

void SceneFsm::ChangeState(StatusType type, SceneArguments arguments) {
    for (const auto& state : states) {
        if (state->Type() != type) continue;
        if (state.get() == currentState) return;
        ++stays;
        Start(this, Change(state.get(), std::move(arguments)));
        return;
    }
    Log::Error("there is no scene state {0}", static_cast<int>(type));
}

Routine SceneFsm::Change(IFsmState* next, SceneArguments arguments) {
    const IFsmState* origin = currentState;
    co_await EndOfFrame();
    // Who was on the way elsewhere when the game returned to the login must not arrive there without a player.
    if (currentState != origin && GetCurrSceneType() == StatusType::BackLogin) co_return;
    if (currentState) Guarded("leaving a scene state", [&] { currentState->Exit(); });
    currentState = next;
    Guarded("entering a scene state", [&] { next->Enter(arguments); });
}

void SceneFsm::OnFrame() {
    if (currentState) currentState->Update(static_cast<float>(Clock::FrameTime()));
}

void SceneFsm::EnterGame() {
    if (currentState && currentState->Type() != StatusType::Login && currentState->Type() != StatusType::BackLogin)
        return;
    auto [type, number] = HomeChoice::Get().Choose();
    ChangeState(type, {StatusType::Home, number});
}

void SceneFsm::TransitionGame(bool isMain) {
    beforeGame.Raise();
    ChangeState(StatusType::Transition, {StatusType::Game, isMain});
}

void SceneFsm::BackHome(SceneArguments arguments) {
    arguments.insert(arguments.begin(), StatusType::BackHome);
    ChangeState(StatusType::Transition, std::move(arguments));
}

void SceneFsm::BackToLogin() {
    ClientInited = false;
    ChangeState(StatusType::BackLogin, {StatusType::Login});
}

}
