#include "program/states/PlayStates.h"

#include "framework/SceneHooks.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/time/Tween.h"
#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

// --- The merge board

void SceneFsmGame::Enter(const SceneArguments&) {
    entry = StartShared(EnterGameLogic());
    Input::SetMultiTouch(false);
}

Routine SceneFsmGame::EnterGameLogic() {
    constexpr double checkSeconds = 2;
    Task<> popUps = AutoPopUpUIQueue::Instance().AutoPopUILogic(AutoPopUpUIQueue::AutoType::EnterGame);
    co_await popUps;
    co_await Seconds(checkSeconds);
    timerControl = Every(this, "pop-up check", checkSeconds, checkSeconds,
                         [] { AutoPopUpUIQueue::Instance().GameTimeCheckPopUIView(); });
    SceneHooks::Instance().boardSettled.Raise();
}

void SceneFsmGame::Exit() {
    Tween::KillAll(/*complete=*/true);
    entry.Stop();
    timerControl.Cancel();
}

// --- The cleaning game

void SceneFsmFlushGame::Enter(const SceneArguments& arguments) {
    SceneFsm::Get()->ClientLogin = true;
    if (FlushGameScene* game = FlushGameScene::Find()) return game->Enter(arguments.empty() ? Value() : arguments[0]);
    Log::Warning("there is no cleaning game, so the player returns home");
    SceneFsm::Get()->BackHome();
}

void SceneFsmFlushGame::Update(float deltaTime) {
    if (FlushGameScene* game = FlushGameScene::Find()) game->Update(deltaTime);
}

void SceneFsmFlushGame::Exit() {
    if (FlushGameScene* game = FlushGameScene::Find()) game->Exit();
}

}
