// Joins Elevenses to the game.
#include "events/offers/daily/DailyGiftModel.h"
#include "events/offers/daily/UIPopupDailyGiftPackController.h"
#include "events/offers/kit/OfferSetup.h"

namespace Game {

namespace {

DailyGiftModel& Elevenses() {
    return DailyGiftModel::Instance();
}

TrialSale DailyPackOnOffer() {
    const DailyGiftModel::Pack* pack = Elevenses().GetCurrentRewards();
    if (!pack) return {};
    return {pack->ShopId, ResData::FromLists(pack->RewardId, pack->Amount)};
}

}

void AddDailyGift(Feature& feature) {
    OfferSetup offer(
        feature, Elevenses(),
        {.offer = DailyPackOnOffer, .contents = {Config::DailyGiftConfigManager::path, "RewardId", "Amount"}});
    offer.Window<UIPopupDailyGiftPackController>(UINameConst::UIPopupDailyGiftPack);
    offer.PopUp("DailyGiftModel.CanShowUI", [] { return Elevenses().CanShowUI(); });
    offer.Entry({.key = "Dc_HomeDailyGiftPack",
                 .place = EntryPlace::RightBar,
                 .view = "Prefabs/Activity/DailyGiftPack/DynamicHome_DailyGiftPack",
                 .open = [] { Elevenses().OpenDailyGiftUI(); }});
}

}
