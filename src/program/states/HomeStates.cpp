#include "program/states/HomeStates.h"

#include "common/events/EventEnum.h"
#include "decoration/world/camera/PinchMapComponent.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "framework/SceneHooks.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/UserGroupManager.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "program/states/BackHomeControl.h"
#include "program/states/HomeScreen.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/account/AccountManager.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioMusicLogic.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

const char* LoginKind() {
    const AccountManager& account = AccountManager::Instance();
    return account.HasBindApple() ? "3" : account.HasBindFacebook() ? "2" : "1";
}

void WriteFirstLoginDefaults(StorageHome& home) {
    home.isFirstLogin = true;
    home.storyData->oldUserRoomID = -1;
    for (const char* test : {"ABGUIDE", "ABOrderLogic", "ABOrderUserGroup", "ABMERGELINE", "ABNewWorld2",
                             "FIRST_ROOM_ASMR", "AD_LOCAL_CONFIG_PAY", "AD_LOCAL_CONFIG_PAY_2", "AD_LOCAL_CONFIG_1041"})
        home.abTestConfig.TryAdd(test, test);
    if (home.bagHelpLevel == 0) home.bagHelpLevel = 1;
    AdLocalConfigHandle::Storage().isNewUser = true;
}

void WriteOldUserFlags(const StorageHome& home) {
    auto& flags = SavedCommon().abtests;
    flags.TryAdd("AD_LOCAL_CONFIG_OLD_USER", AdLocalConfigHandle::Storage().isNewUser ? "0" : "1");
    flags.TryAdd("AD_LOCAL_CONFIG_PAY_2_OLD_USER", home.abTestConfig.ContainsKey("AD_LOCAL_CONFIG_PAY_2") ? "0" : "1");
}

PinchMapComponent* ShownMap() {
    DecoWorld* world = DecoManager::Instance().CurrentWorld();
    return world ? DecoWorldGraphic::Of(*world).PinchMap() : nullptr;
}

void PlayOpening() {
    if (!IsWorldMode()) {
        bool wasSeen =
            DecoManager::GetStorageWorld(DecoManager::CurrentWorldId())->isPlayAni;  // one mark for both homes
        if (wasSeen) return SceneHooks::Instance().homeGuideDue.Raise();
        UIManager::Instance().OpenHomeWindow(UINameConst::UIRoomMap);
        UIManager::Instance().OpenHomeWindow(UINameConst::UIOpeningStory);
        return;
    }
    PinchMapComponent* map = ShownMap();
    if (!map) return;
    auto& isPlayed = DecoManager::Instance().CurrentWorld()->Storage().isPlayAni;
    if (!isPlayed) {
        isPlayed = true;
        return map->PlayOpenAni();  // the tutorial follows it
    }
    map->PlayNormalAni();
    SceneHooks::Instance().homeGuideDue.Raise();
}

Routine EnterHomeLogic() {
    co_await BackHomeControl::NewEventLogic();
    if (RoomScene* rooms = RoomScene::Find()) co_await rooms->ShowRewardBox();
    co_await EndOfFrame();
    while (UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupUnlockRoom)) {
        co_await EndOfFrame();
        co_await EndOfFrame();
    }
    co_await BackHomeControl::GuideLogic(BackHomeControl::Arrival::Login);
    AutoPopUpUIQueue::Instance().AutoPopUILogic(AutoPopUpUIQueue::AutoType::Login);
}

}

// --- Home

void SceneFsmHome::Enter(const SceneArguments& arguments) {
    Input::ReleaseForgottenLocks();
    auto& home = SavedHome();
    bool hasEnteredBefore = home.isFirstLogin;
    if (!hasEnteredBefore) WriteFirstLoginDefaults(home);
    WriteOldUserFlags(home);
    AdLocalConfigHandle::Instance().InitGroup();

    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_LOBBY, LoginKind());
    UIManager::Instance().CloseWindow(UINameConst::UISaveProgress);
    AudioMusicLogic::Instance().PlayMusic(/*isRest=*/false);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ENTER_MAIN_UI);
    SceneFsm::Get()->ClientLogin = true;
    if (RoomScene* rooms = RoomScene::Find()) rooms->Show();
    HomeScreen::Show();

    const auto& steps = SceneHooks::Instance().homeEntered;
    steps.RaiseRange(HomeStep::Payments, HomeStep::Payments);
    EventEnum::EnterHome.Post(arguments);
    HomeScreen::UpdateBubbles();
    steps.RaiseRange(HomeStep::RewardTrack, HomeStep::RewardTrack);
    UserGroupManager::Instance().UpdateSubUserGroup();
    steps.RaiseRange(HomeStep::Mail, HomeStep::Mail);

    if (hasEnteredBefore) {
        if (PinchMapComponent* map = ShownMap()) map->PlayNormalAni();
        StartShared(EnterHomeLogic());
    } else {
        PlayOpening();
    }
    steps.RaiseRange(HomeStep::OldUserRoom, HomeStep::Other);
    Input::SetMultiTouch(true);
    constexpr double uploadSeconds = 90;
    StorageManager::Instance().SetRemoteInterval(uploadSeconds);
    Log::Info("The first screen is open");  // CI waits for this line, so it must come after all loading.
}

void SceneFsmHome::Update(float) {
    DecoManager::Instance().Update();
}

void SceneFsmHome::Exit() {
    HomeScreen::HideBubbles();
}

// --- BackHome

void SceneFsmBackHome::Enter(const SceneArguments& arguments) {
    Input::ReleaseForgottenLocks();
    HomeScreen::Show();
    SceneHooks::Instance().homeReturned.Raise();
    int roomNodeId = arguments.empty() ? BackHomeControl::NoRoomNode : arguments.front().As<int>();
    sequence = StartShared(BackHomeControl::BackHome(roomNodeId));
    Input::SetMultiTouch(true);
}

void SceneFsmBackHome::Update(float) {
    DecoManager::Instance().Update();
}

void SceneFsmBackHome::Exit() {
    sequence.Stop();
    HomeScreen::Hide();
    HomeScreen::HideBubbles();
}

}
