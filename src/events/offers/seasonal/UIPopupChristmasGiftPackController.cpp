#include "events/offers/seasonal/UIPopupChristmasGiftPackController.h"

#include <string>

#include "events/kit/packs/OfferButton.h"
#include "events/offers/seasonal/ChristmasGiftModel.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

void ReportHamper(Protocol::GameEventType type) {
    GameBIManager::Instance().SendGameEvent(type, "", "ChristmasGift");
}

}

void UIPopupChristmasGiftPackController::PrivateAwake() {
    Child<OfferButton>("Root/Button").clicked = {this, &UIPopupChristmasGiftPackController::OnClickBtn};
    CHRISTMAS_GIFT_PURCHASE_SUCCESS.Listen({this, &UIPopupChristmasGiftPackController::OnPurchase});
}

void UIPopupChristmasGiftPackController::OnOpen() {
    pack = ChristmasGiftModel::Instance().GetRewardConfig();
    for (const char* part : {"Root/RewardGroup", "Root/Button", "Root/OffGroup"})
        Child(part).SetActive(pack != nullptr);
    if (!pack) return Log::Error("奖励配置为空");

    Child<RewardRow>("Root/RewardGroup").Show(pack->Rewards(), {.isForSale = true});
    Child<OfferButton>("Root/Button").Show(OfferButton::State::Open, pack->ShopId);
    Child<Text>("Root/OffGroup/Text").SetText(Utils::FormatNumber(pack->Discount) + "%");
    ReportHamper(Protocol::GAME_EVENT_PACK_OPEN);
}

int64_t UIPopupChristmasGiftPackController::TimeLeft() const {
    return ChristmasGiftModel::Instance().IsOnOffer() ? OfferWindow::TimeLeft() : 0;
}

void UIPopupChristmasGiftPackController::OnClickBtn() {
    ChristmasGiftModel& model = ChristmasGiftModel::Instance();
    if (!pack || !model.IsOnOffer()) return;
    ReportHamper(Protocol::GAME_EVENT_PACK_BUY);
    model.Sell(pack->AsDeal());
}

void UIPopupChristmasGiftPackController::OnPurchase() {
    ReportHamper(Protocol::GAME_EVENT_PACK_BUY_SUCCESS);
    AnimCloseWindow();
}

}
