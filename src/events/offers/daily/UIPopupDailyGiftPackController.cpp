#include "events/offers/daily/UIPopupDailyGiftPackController.h"

#include <algorithm>

#include "events/kit/packs/OfferButton.h"
#include "events/offers/OfferEvents.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UIPopupDailyGiftPackController::PrivateAwake() {
    Child<OfferButton>("Root/RewardItem/BuyButton").clicked = {this, &UIPopupDailyGiftPackController::Buy};
    EventEnum::DAILY_GIFT_BUY_COMPLETED.Listen({this, &UIPopupDailyGiftPackController::SetReward});
}

void UIPopupDailyGiftPackController::SetReward() {
    const DailyGiftModel& model = DailyGiftModel::Instance();
    const DailyGiftModel::Pack* pack = model.GetCurrentRewards();
    auto [bought, perDay] = model.GetBuyProgress();
    Child<Text>("Root/RewardItem/Text (1)").SetText(Localized("elevenses_today", bought, perDay));
    ShowCakes(perDay - bought);
    if (!pack) return AnimCloseWindow();

    shown = pack->AsDeal();
    Child<Text>("Root/RewardItem/TagGroup/Text").SetText(pack->Discount);
    Child<OfferButton>("Root/RewardItem/BuyButton").Show(OfferButton::State::Open, shown.shopId);
    auto& rewards = Child<RewardRow>("Root/RewardItem/RewardGroup");
    rewards.Show(shown.goods, {.info = PrizeInfo::Source, .isForSale = true});
    rewards.PopIn();
}

// The highest tier that is still laden stands for the pack on offer.
void UIPopupDailyGiftPackController::ShowCakes(int packsLeft) {
    constexpr int tiers = 3;
    int eaten = std::max(tiers - packsLeft, 0);
    for (int tier = 0; tier < tiers; ++tier) {
        Node& cakes = Child(Format("Root/Stand/Tier{0}", tier + 1));
        cakes.SetActive(tier >= eaten);
        if (tier >= eaten) cakes.Child<Animator>("").Play(tier == eaten ? "next" : "waiting");
    }
}

// If midnight has passed while the window was open, the player first sees the pack that is now for sale.
void UIPopupDailyGiftPackController::Buy() {
    DailyGiftModel& model = DailyGiftModel::Instance();
    const DailyGiftModel::Pack* pack = model.GetCurrentRewards();
    pack && pack->AsDeal() == shown ? model.Sell(shown) : SetReward();
}

}
