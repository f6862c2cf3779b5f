#include "program/states/LoginStates.h"

#include "common/events/EventEnum.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/Presence.h"
#include "framework/SceneHooks.h"
#include "platform/assets/Assets.h"
#include "platform/input/Input.h"
#include "platform/time/Tween.h"
#include "program/loading/LoadingController.h"
#include "program/login/UILoginController.h"
#include "program/states/HomeScreen.h"
#include "sdk/account/AccountManager.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/storage/StorageManager.h"
#include "services/audio/AudioMusicLogic.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

namespace Game {

// --- Loading

SceneFsmLoading::SceneFsmLoading() {
    EventEnum::LOADING_FINISH.Listen({this, &SceneFsmLoading::LoadingFinish});
}

void SceneFsmLoading::Enter(const SceneArguments& arguments) {
    if (!arguments.empty()) {
        nextType = arguments.front().As<StatusType>();
        nextArguments.assign(arguments.begin() + 1, arguments.end());
    }
    LoadingController::PatchVersionAfterOverLayInstall();
    Assets::FreeUnused();
    LoadingController::ShowLoading().StartLoading();
}

void SceneFsmLoading::LoadingFinish() {
    if (SceneFsm::Current() != Type()) return;
    SceneFsm::Get()->ClientInited = true;
    SceneFsm::Get()->ChangeState(nextType, nextArguments);
}

// --- Login

void SceneFsmLogin::Enter(const SceneArguments&) {
    patience = {};
    Input::ReleaseForgottenLocks();
    AccountManager::Instance().Login({this, &SceneFsmLogin::OnLogin}, {this, &SceneFsmLogin::ShowLoginWindow});
}

// "Play" then leads in at once. Whoever has chosen between two saves goes on without it, however long they took.
void SceneFsmLogin::Update(float /*deltaTime*/) {
    if (StorageManager::Instance().IsInConflict()) patience = {};
    if (LoadingController::Get() && patience.IsLineSilent()) ShowLoginWindow();
}

// Whoever has pressed a button of the login window meanwhile waits for what that brings.
void SceneFsmLogin::OnLogin(bool success) {
    if (WaitingManager::IsOpen()) return;
    success ? UILoginController::OnLoginResult(true) : ShowLoginWindow();
}

void SceneFsmLogin::ShowLoginWindow() {
    if (SceneFsm::Current() != Type()) return;
    WaitingManager::CloseWindow();
    LoadingController::HideLoading();
    UIManager::Open<UILoginController>();
}

void SceneFsmLogin::Exit() {
    Tween::KillAll(/*complete=*/true);
    UIManager::Close<UILoginController>();
}

// --- BackLogin

void SceneFsmBackLogin::Enter(const SceneArguments&) {
    SceneFsm::Get()->ClientLogin = false;
    Presence::Instance().End();
    StopAllShared();
    Tween::KillAll(/*complete=*/true);
    UIManager::Instance().CloseWindow(UINameConst::UIStore);
    UIManager::Instance().ClearAllWindows();
    AudioMusicLogic::Instance().StopMusic();
    Presence::Instance().End();  // for what the closing windows have set going
    if (RoomScene* rooms = RoomScene::Find()) rooms->Release();
    HomeScreen::Forget();
    DecoManager::Instance().CleanAll();  // it refers to table rows, which the next loading replaces
    DecoViews::Get().ShowScene(false);
    SceneHooks::Instance().loggedOut.Raise();
    Assets::FreeUnused();
    DownloadManager::Instance().AbortAllDownloadTask();
    LoadingController::HideLoading();
    GuideSubSystem::Instance().CleanGuide();

    UIRoot::SetEnableEventSystem(true);
    UIRoot::Instance().RemoveTouchBlock();
    Input::ReleaseForgottenLocks();
    UIManager::Open<UILoginController>();
}

void SceneFsmBackLogin::Exit() {
    Tween::KillAll(/*complete=*/true);
}

}
