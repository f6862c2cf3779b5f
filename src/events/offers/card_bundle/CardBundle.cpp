// Joins A Bundle of Cards to the game.
#include "events/offers/card_bundle/CardPackModel.h"
#include "events/offers/card_bundle/UIPopupCardPackController.h"
#include "events/offers/kit/OfferSetup.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

CardPackModel& Bundle() {
    return CardPackModel::Instance();
}

// It is sold only once, so the trial begins anew.
TrialSale BundleOnSale() {
    Bundle().DebugReset();
    const Config::CardPackConfig* pack = Bundle().Pack();
    return pack ? TrialSale{pack->ShopId, pack->Rewards()} : TrialSale{};
}

}

void AddCardBundle(Feature& feature) {
    OfferSetup offer(feature, Bundle(),
                     {.offer = BundleOnSale, .contents = {Config::CardPackConfigManager::path, "RewardId", "Amount"}});
    offer.Window<UIPopupCardPackController>(UINameConst::UIPopupCardPack);
    offer.PopUp("CardPackModel.CanShowUI", [] { return Bundle().CanShowUI(); });
    offer.Entry({.key = ActivityDynamicEntryConst::Dc_HomeCardPack,
                 .view = "Prefabs/Activity/CardPack/DynamicHome_CardPack",
                 .open = [] { UIManager::Open<UIPopupCardPackController>(); }});
}

}
