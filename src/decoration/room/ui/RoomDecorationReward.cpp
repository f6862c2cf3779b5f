#include "decoration/room/ui/RoomDecorationReward.h"

#include "decoration/room/ui/Main_DecorationController.h"
#include "game/rewards/CommonRewardManager.h"
#include "home/window/UIHomeMainController.h"

namespace Game {

void RoomDecorationReward::OnCreate() {
    restingPlace = GetNode().AnchoredPosition();
}

void RoomDecorationReward::PlayNormalAnim() {
    GetNode().SetAnchoredPosition(restingPlace);
}

void RoomDecorationReward::ShowDecorationReward(const ResList& rewards, Callback<> endCall, Callback<> clickCall) {
    constexpr double homeReturnsAfter = 2;
    if (rewards.empty()) return endCall();
    GetNode().SetLocalPosition(UIHomeMainController::hidePosition);
    homeReturn = After(this, homeReturnsAfter, [this] { BringHomeBack(); });
    // The rewards fly to the home screen, so it cannot wait any longer than the player does.
    Callback<> claim(this, [this, clickCall] {
        clickCall();
        BringHomeBack();
    });
    CommonRewardManager::Instance().PopRoomBoxReward(rewards, std::move(endCall), claim);
}

void RoomDecorationReward::BringHomeBack() {
    homeReturn.Cancel();
    UIHomeMainController::ShowUI(HomeMotion::Animated);
    if (const auto& view = Main_DecorationController::mainController) view->AnimShowUIs(false);
}

}
