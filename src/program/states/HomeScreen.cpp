#include "program/states/HomeScreen.h"

#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "game/rewards/CurrencyGroupManager.h"

namespace Game {

// There is no home window yet: the currency bar is all that shows over the world.
void HomeScreen::Show() {
    if (!Exists()) CurrencyGroupManager::Instance().Show();
}
void HomeScreen::Hide() {}
void HomeScreen::Forget() {}
bool HomeScreen::Exists() {
    return CurrencyGroupManager::Instance().Bar() != nullptr;
}

void HomeScreen::UpdateBubbles() {}
void HomeScreen::HideBubbles() {}
void HomeScreen::UpdateSideBars() {}
void HomeScreen::PressPlay() {
    SceneFsm::Get()->TransitionGame(/*isMain=*/true);
}

void HomeScreen::SlideOutForBoard() {}
void HomeScreen::ShowResourceBar() {}
void HomeScreen::PrepareReturn() {}
Task<> HomeScreen::SlideIn() {
    return {};
}

bool IsWorldMode() {
    return !RoomScene::Find() || HomeChoice::Get().Choose().first == StatusType::LoadWorld;
}

}
