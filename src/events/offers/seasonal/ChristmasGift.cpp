// Joins The Winter Hamper to the game.
#include "events/offers/kit/OfferSetup.h"
#include "events/offers/seasonal/ChristmasGiftModel.h"
#include "events/offers/seasonal/UIPopupChristmasGiftPackController.h"

namespace Game {

namespace {

ChristmasGiftModel& Hamper() {
    return ChristmasGiftModel::Instance();
}

TrialSale HamperOnSale() {
    if (!Hamper().HasPacks()) return {};
    const ChristmasGiftModel::Pack& pack = *Hamper().GetRewardConfig();
    return {pack.ShopId, pack.Rewards()};
}

}

void AddChristmasGift(Feature& feature) {
    OfferSetup offer(
        feature, Hamper(),
        {.offer = HamperOnSale, .contents = {Config::ChristmasGiftConfigManager::path, "Contain", "ContainCount"}});
    offer.Window<UIPopupChristmasGiftPackController>(UINameConst::UIPopupChristmasGiftPack);
    offer.PopUp("ChristmasGiftModel.CanShowUI", [] { return Hamper().CanShowUI(); });
    offer.Entry({.key = "Dc_HomeChristmasGift",
                 .place = EntryPlace::RightBar,
                 .view = "Prefabs/Activity/ChristmasGift/DynamicHome_ChristmasGiftPack",
                 .open = [] { UIManager::Open<UIPopupChristmasGiftPackController>(); }});
}

}
