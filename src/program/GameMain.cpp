#include "program/GameMain.h"

#include "common/events/EventEnum.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "game/notifications/NotificationManager.h"
#include "platform/Cover.h"
#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/device/DeviceSystem.h"
#include "platform/device/services/NativeHost.h"
#include "program/login/AccountDeletion.h"
#include "sdk/api/APIManager.h"
#include "sdk/native/SableNativeBridge.h"
#include "services/analytics/CReportManager.h"
#include "services/device/GamePauseManager.h"
#include "services/device/IDFAManager.h"
#include "services/device/MobileNotificationManager.h"

namespace Game {

namespace {

// A broken bridge must not cost the player the reminders.
void TellNativeSide(const char* step, void (*call)()) {
    Guarded(step, [call] {
        if (NativeHost::Get().HasActivity()) call();
    });
}

void ScheduleReminders() {
    if (!AccountDeletion::Instance().HasForgottenPlayer()) NotificationManager::RegistLocalNotifications();
}

}

void GameMain::OnCreate() {
    Clock::SetTargetFrameRate(60);
    DeviceSystem::KeepAwake(true);
    Start(this, MobileNotificationManager::Instance().Init(/*clearFlag=*/true));
}

void GameMain::OnFocus(bool hasFocus) {
    if (!hasFocus) return;
    Start(this, MobileNotificationManager::Instance().Refresh(/*clearFlag=*/true));
    NotificationManager::ClearNotifications();
}

void GameMain::OnPause(bool paused) {
    DeviceSystem::KeepAwake(!IsInBackground());  // the screen stays on for a video in front of the game
    if (paused) {
        ScheduleReminders();
        TellNativeSide("pausing the native sound", SableNativeBridge::PauseAllSound);
    } else {
        TellNativeSide("resuming the native sound", SableNativeBridge::ResumeAllSound);
        NotificationManager::ClearNotifications();
        APIManager::Instance().HeartBeat();  // Whoever has played on another device meanwhile learns it at once.
    }
}

void GameMain::OnQuit() {
    TellNativeSide("resuming the native sound", SableNativeBridge::ResumeAllSound);
    ScheduleReminders();
}

void GameMain::OnPrivacyAccepted(const std::string&) {
    EventEnum::GDPR_ACCEPTED.Post();
}

void AddDeviceServices(Feature& feature) {
    feature.SubSystem<GamePauseManager>(SubSystemOrder::GamePauseManager);
    feature.OnInit(NotificationManager::ClearNotifications);
    feature.OnInit(GameBIManager::RegisterTrackingRows);
    feature.OnLoad(LoadStep::ChurnReport, [] { CReportManager::Instance().InitStats(); });
    SceneHooks::Instance().loginShown.Add(IDFAManager::RequestIDFA);
}

}
