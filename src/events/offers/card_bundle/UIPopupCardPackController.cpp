#include "events/offers/card_bundle/UIPopupCardPackController.h"

#include <string>

#include "events/offers/card_bundle/CardPackModel.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"

namespace Game {

void UIPopupCardPackController::PrivateAwake() {
    BindClick("Root/RewardItem/BuyButton", [this] { OnBtnBuy(); });
    CARD_PACK_PURCHASE_REFRESH.Listen({this, [this] { AnimCloseWindow(); }});
}

void UIPopupCardPackController::OnOpen() {
    pack = CardPackModel::Instance().Pack();
    if (!pack) return;
    auto& goods = Child<RewardRow>("Root/RewardItem/RewardGroup");
    goods.Show(pack->Rewards(), {.isForSale = true});
    for (const RewardData& slot : goods.Slots()) slot.numText->SetText(Format("x{0:N0}", slot.num));
    const std::string formerPrice = StoreModel::Instance().GetPrice(pack->ShowShopId);
    Node &button = Child("Root/RewardItem/BuyButton"), &price = button.Child("Text");
    price.Child<Text>("").SetText(StoreModel::Instance().GetPrice(pack->ShopId));
    button.Child<Text>("PriceText").SetText(formerPrice);
    button.Child("PriceText").SetActive(!formerPrice.empty());
    if (formerPrice.empty())
        price.SetOffsets({-price.OffsetMax().x, price.OffsetMin().y}, price.OffsetMax());  // centred
}

// A bundle that has been bought stays in sight until the player has seen the rewards.
int64_t UIPopupCardPackController::TimeLeft() const {
    const CardPackModel& model = CardPackModel::Instance();
    return model.IsOnOffer() || model.Storage().isBuy ? OfferWindow::TimeLeft() : 0;
}

void UIPopupCardPackController::OnBtnBuy() {
    CardPackModel& model = CardPackModel::Instance();
    if (!pack || !model.IsOnOffer()) return;
    model.Sell(pack->AsDeal());
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CARDGIFT_PURCHASE, std::to_string(model.GetGroupId()));
}

}
