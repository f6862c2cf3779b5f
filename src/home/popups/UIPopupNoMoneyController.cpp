#include "home/popups/UIPopupNoMoneyController.h"

#include "common/events/EventEnum.h"
#include "framework/SceneFsm.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UINameConst.h"

namespace Game {
namespace {

void LeaveForBoard() {
    if (SceneFsm::Current() != StatusType::Game) SceneFsm::Get()->TransitionGame(true);
    for (std::string_view path : {UINameConst::UIDailyRV, UINameConst::UIStore})
        if (UIWindow* window = UIManager::Instance().GetOpenedWindowByPath(path)) window->CloseNow();
}

}

void UIPopupNoMoneyController::PrivateAwake() {
    Node* start = BindClick("Root/WindowsGroup/ButtonStart", [this] {
        EventEnum::HIDE_NODE_BUY.Raise();
        AnimCloseWindow(LeaveForBoard);
    });
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::NoMoney, start);
}

void UIPopupNoMoneyController::OnCloseWindow(bool /*destroy*/) {
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::NoMoney);
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::UIPopupNoMoneyController>();
