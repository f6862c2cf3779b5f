#include "program/states/LoadSceneStates.h"

#include "common/events/EventEnum.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/streaming/DynamicMapManager.h"
#include "framework/SceneHooks.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/scene/Camera.h"
#include "platform/time/Tween.h"
#include "program/loading/LoadingController.h"
#include "program/login/UILoginController.h"

namespace Game {

LoadSceneState::LoadSceneState() {
    EventEnum::LOADING_FINISH.Listen({this, &LoadSceneState::LoadingFinish});
}

void LoadSceneState::Enter(const SceneArguments& arguments) {
    sceneId.reset();
    if (arguments.empty()) return;
    nextSceneType = arguments.front().As<StatusType>();
    param.assign(arguments.begin() + 1, arguments.end());
    if (nextSceneType == StatusType::Home && !param.empty()) {
        sceneId = param.front().As<int>();
        param.erase(param.begin());
    }

    UIManager::Close<UILoginController>();  // it would hide the bar
    LoadingController& loading = LoadingController::ShowLoading();
    if (!SceneFsm::Get()->ClientInited) {
        phase = Phase::Configuration;
        return loading.StartLoading();
    }
    loading.ShowFinished();
    TransitionLogic();
}

void LoadSceneState::LoadingFinish() {
    if (phase == Phase::Configuration) TransitionLogic();
}

void LoadSceneState::TransitionLogic() {
    phase = sceneId ? Phase::Scene : Phase::Idle;
    waited = 0;
    if (sceneId) Load(*sceneId);
    if (nextSceneType != StatusType::Home) SceneFsm::Get()->ChangeState(nextSceneType, param);
}

void LoadSceneState::Update(float deltaTime) {
    constexpr float patience = 20;  // seconds
    if (phase != Phase::Scene) return;
    if (IsReady()) {
        phase = Phase::Idle;
        SceneFsm::Get()->ChangeState(StatusType::Home, param);
    } else if ((waited += deltaTime) > patience) {
        phase = Phase::Configuration;  // both answers to the dialog end with LOADING_FINISH
        EventEnum::DOWNLOAD_ERROR.Raise();
    }
}

void LoadSceneState::Exit() {
    phase = Phase::Idle;
    Tween::KillAll(/*complete=*/true);
    LoadingController::HideLoading();
    UIManager::Close<UILoginController>();
    StopAllShared();
}

// --- The world

void SceneFsmLoadWorld::Enter(const SceneArguments& arguments) {
    LoadSceneState::Enter(arguments);
    Input::SetMultiTouch(true);
}

void SceneFsmLoadWorld::Load(int worldId) {
    DecoViews::Get().ShowScene(true);
    DecoManager::Instance().LoadWorlds();
    DecoManager::Instance().EnterWolrd(worldId, {},
                                       [](bool success) { Log::Info("EnterWolrd, success={0}", success); });
}

bool SceneFsmLoadWorld::IsReady() const {
    return DecoManager::Instance().IsWorldReady();
}

// The world is shown after the shared routines have been stopped, because showing it starts some of its own.
void SceneFsmLoadWorld::Exit() {
    LoadSceneState::Exit();
    DecoManager& deco = DecoManager::Instance();
    if (!sceneId || !deco.IsWorldReady()) return;
    deco.ShowWorld(*sceneId);
    if (Camera* camera = deco.GetCamera()) DynamicMapManager::Instance().InitDynamicObject(&camera->GetNode());
}

// --- A room

void SceneFsmLoadRoom::Load(int roomId) {
    if (RoomScene* rooms = RoomScene::Find()) return rooms->EnterRoom(roomId, {});
    Log::Warning("there are no rooms, so the world is loaded in place of room {0}", roomId);
    SceneFsm::Get()->ChangeState(StatusType::LoadWorld, {StatusType::Home, DecoManager::CurrentWorldId()});
}

bool SceneFsmLoadRoom::IsReady() const {
    return RoomScene::Find() && RoomScene::Find()->IsRoomReady();
}

}
