#include "program/states/HomeScreen.h"

#include "common/events/EventEnum.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "home/window/UIHomeMainController.h"
#include "ui/widgets/AnimControlManager.h"

namespace Game {

namespace {

void HideGroups(std::initializer_list<AnimKey> keys) {
    for (AnimKey key : keys) AnimControlManager::Instance().AnimShow(key, /*isShow=*/false);
}

}

void HomeScreen::Show() {
    UIHomeMainController::ShowUI();
}

void HomeScreen::Hide() {
    UIHomeMainController::HideUI();
}

void HomeScreen::Forget() {
    UIHomeMainController::mainController = nullptr;
    AnimControlManager::Instance().Destory();
}

bool HomeScreen::Exists() {
    return UIHomeMainController::mainController.Get() != nullptr;
}

void HomeScreen::UpdateBubbles() {
    UIHomeMainController::UpdateBubbles();
}

void HomeScreen::HideBubbles() {
    UIHomeMainController::HideBubbles();
}

void HomeScreen::UpdateSideBars() {
    UIHomeMainController::UpdateAuixControllers();
}

void HomeScreen::PressPlay() {
    UIHomeMainController::mainController->OnButtonPlay(/*isMain=*/true);
}

bool HomeScreen::GoBack() {
    return Exists() && UIHomeMainController::mainController->GoBack();
}

void HomeScreen::SlideOutForBoard() {
    UIHomeMainController::ShowUI();  // leaving BackHome has moved it off the screen
    AnimControlManager& groups = AnimControlManager::Instance();
    if (IsWorldMode() && groups.IsShow(AnimKey::World_BuyNode)) {
        UIHomeMainController::HideUI(HomeMotion::Immediate);
        EventEnum::HIDE_NODE_BUY.Raise();  // or the panel would wait unseen and take the first tap after the way home
    }
    if (groups.IsShow(AnimKey::Der_Select)) {
        UIHomeMainController::HideUI(HomeMotion::Immediate);
        HideGroups({AnimKey::Der_Top, AnimKey::Der_Select});
    }
    HideGroups({AnimKey::Main_ResBar, AnimKey::Main_Group, AnimKey::Main_Bottom});
}

void HomeScreen::ShowResourceBar() {
    AnimControlManager::Instance().AnimShow(AnimKey::Main_ResBar, /*isShow=*/true);
}

void HomeScreen::PrepareReturn() {
    UIHomeMainController::HideUI(HomeMotion::Immediate);
}

Task<> HomeScreen::SlideIn() {
    TaskSource<> arrived;
    UIHomeMainController::ShowUI(HomeMotion::Animated, Unowned([arrived] { arrived.Complete(); }));
    return arrived.GetTask();
}

bool IsWorldMode() {
    return !RoomScene::Find() || HomeChoice::Get().Choose().first == StatusType::LoadWorld;
}

}
