#include "program/MyMain.h"

#include "framework/MyGame.h"
#include "framework/SceneFsm.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "program/Features.h"
#include "program/GameMain.h"
#include "sdk/account/AccountManager.h"
#include "sdk/core/QualityManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/settings/SettingManager.h"

namespace Game {

void MyMain::OnCreate() {
    QualityManager::MatchQuality();
    GetNode().Attach<GameMain>();
    GetNode().Attach<SceneFsm>();
    AddFeatures();
    MyGame::Instance().Init();
    AccountManager::Instance();
    SettingManager::Init();
    LocalizationManager::Instance().MatchLanguage();
    Input::SetMultiTouch(false);
}

void MyMain::OnStart() {
    MyGame::Instance().subSystems.Start();
    SceneFsm::Get()->StartGame();
}

void MyMain::OnFrame() {
    MyGame::Instance().subSystems.Update(static_cast<float>(Clock::FrameTime()));
}
void MyMain::OnPause(bool paused) {
    MyGame::Instance().subSystems.OnApplicationPause(paused);
}
void MyMain::OnDestroy() {
    MyGame::Instance().subSystems.Release();
}

}
