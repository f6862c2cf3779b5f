#include "store/energy/UIBuyDiamondController.h"

#include "game/economy/RewardedVideos.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "store/window/ShopCounter.h"

namespace Game {

namespace {

constexpr auto GemVideoButton = "Root/ContentGroup/WatchButton";
constexpr std::string_view gemVideo = ADConstDefine::RV_GET_DIAMOND;

}

bool UIBuyDiamondController::TryShow(const std::string& source, const std::string& data3) {
    return RewardedVideos::Get().CanPlayRV(gemVideo) && UIManager::Open<UIBuyDiamondController>({source, data3});
}

void UIBuyDiamondController::PrivateAwake() {
    ShopCounter::ShowVideoBonus(Child<Text>("Root/ContentGroup/FG/NumText"), gemVideo);
    ShowViews();
    auto closeOnLastView = [this] {
        if (RewardedVideos::Get().GetViewsLeft(gemVideo) < 2) AnimCloseWindow();
    };
    RewardedVideos::Get().MakeButton(Child(GemVideoButton), {.placement = gemVideo,
                                                             .style = RewardedVideos::ButtonStyle::Disable,
                                                             .done = {this, [this](bool) { ShowViews(); }},
                                                             .pressed = {this, closeOnLastView},
                                                             .paysBonus = true});
}

void UIBuyDiamondController::ShowViews() {
    Child(GemVideoButton).Child<Text>("Text").SetText(RewardedVideos::Get().GetRvText(gemVideo));
}

void UIBuyDiamondController::OnCloseClicked() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COIN_CLOSE, args.biData1, "", args.biData3);
    AnimCloseWindow();
}

void UIBuyDiamondController::ClickUIMask() {
    if (canClickMask) OnCloseClicked();
}

}
