// Registers the scene states and their windows, and decides what the back key does when no window wants it.
#include "decoration/room/ui/Main_DecorationController.h"
#include "decoration/world/ui/Main_WorldDecorationController.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "game/merge/screen/MergeMainController.h"
#include "program/loading/LoadingTransitionController.h"
#include "program/login/AccountDeletion.h"
#include "program/login/DeleteArchiveWindows.h"
#include "program/login/UILoginController.h"
#include "program/login/UIOpeningStoryController.h"
#include "program/states/BackHomeControl.h"
#include "program/states/HomeScreen.h"
#include "program/states/HomeStates.h"
#include "program/states/LoadSceneStates.h"
#include "program/states/LoginStates.h"
#include "program/states/PlayStates.h"
#include "program/states/SceneFsmTransition.h"
#include "sdk/asset/ResourceUpdate.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

template <class... States>
void AddStates(SceneFsm& fsm) {
    (fsm.AddState(std::make_unique<States>()), ...);
}

// The bars that offer a place's looks are parts of the home window. Returns whether one was open.
bool CloseChoiceBar() {
    if (const auto& room = Main_DecorationController::mainController; room && room->IsBarOpen()) {
        room->CloseBubbleView();
        return true;
    }
    if (const auto& lane = Main_WorldDecorationController::mainController; lane && lane->IsPanelOpen()) {
        lane->OnFullClose();
        return true;
    }
    return false;
}

void OnUnhandledBackKey() {
    if (AutoPopUpUIQueue::Instance().IsMovingOn()) return;  // It was meant for one of those windows.
    if (SceneFsm::IsAtHome() && (CloseChoiceBar() || HomeScreen::GoBack())) return;
    if (SceneFsm::Current() == StatusType::Game && MergeMainController::Get())
        MergeMainController::Get()->GoHome();
    else if (SceneFsm::IsAtHome() || UIManager::Opened<UILoginController>())
        BackHomeControl::BackButtonQuickApp();
}

void AddRoomBundles(VersionManager::UpdateFiles& files) {
    RoomScene* rooms = RoomScene::Find();
    if (rooms && !rooms->AddMissingBundles(files)) ResourceUpdate::Instance().ReportIncompleteList();
}

}

void AddScenes(Feature& feature) {
    SceneFsm& fsm = *SceneFsm::Get();
    AddStates<SceneFsmLoading, SceneFsmLogin, SceneFsmHome, SceneFsmGame, SceneFsmTransition, SceneFsmBackHome,
              SceneFsmLoadRoom, SceneFsmBackLogin, SceneFsmLoadWorld, SceneFsmFlushGame>(fsm);
    fsm.beforeGame.Add([] { GuideSubSystem::Instance().FinishCurrent(GuideTargetType::GamePlay); });

    feature.Window<UILoginController>(UINameConst::UILogin);
    feature.Window<UIPopupDeleteArchive1Controller>(UINameConst::UIPopupDeleteArchive1);
    feature.Window<UIPopupDeleteArchive2Controller>(UINameConst::UIPopupDeleteArchive2);
    feature.Window<UIOpeningStoryController>(UINameConst::UIOpeningStory);
    feature.Window<LoadingTransitionController>(UINameConst::LoadingTransition);
    feature.OnInit([] {
        UIManager::Instance()._WindowMetaPublic(UINameConst::LoadingTransition, UIWindowLayer::Waiting,
                                                /*addUIMask=*/false);
        ResourceUpdate::Instance().needed.Add(&AddRoomBundles);
        AccountDeletion::Instance().Resume();
    });

    SceneHooks& hooks = SceneHooks::Instance();
    hooks.loginEnded.Add(&UILoginController::OnLoginResult);
    hooks.backKeyUnhandled.Add(&OnUnhandledBackKey);
    hooks.homeGuideDue.Add([] { StartShared(BackHomeControl::GuideLogic(BackHomeControl::Arrival::Return)); });
    hooks.levelUpDue.Add([] { StartShared(BackHomeControl::LevelUpPopUIViewLogic({})); });
}

}
