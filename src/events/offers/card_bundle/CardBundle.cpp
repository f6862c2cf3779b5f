// Joins A Bundle of Cards to the game.
#include "events/offers/card_bundle/CardPackModel.h"
#include "events/offers/card_bundle/UIPopupCardPackController.h"
#include "events/offers/kit/OfferSetup.h"

namespace Game {

namespace {

CardPackModel& Bundle() {
    return CardPackModel::Instance();
}

// It is only sold beside an album.
NoArgs BesideAlbum() {
    constexpr int64_t fourWeeks = 28 * 86'400;
    TimedEvent& album = *EventTrials::Find("album").model;
    if (!album.IsRunning()) EventTrials::Schedule(album, {.end = fourWeeks});
    EventTrials::StartAndJoin(album);
    return {};
}

// It is sold only once, so the trial begins anew.
TrialSale BundleOnSale() {
    BesideAlbum();
    Bundle().DebugReset();
    const Config::CardPackConfig* pack = Bundle().Pack();
    return pack ? TrialSale{pack->ShopId, pack->Rewards()} : TrialSale{};
}

}

void AddCardBundle(Feature& feature) {
    OfferSetup offer(feature, Bundle(),
                     {.offer = BundleOnSale, .contents = {Config::CardPackConfigManager::path, "RewardId", "Amount"}});
    offer.Window<UIPopupCardPackController>(UINameConst::UIPopupCardPack, BesideAlbum);
    offer.PopUp("CardPackModel.CanShowUI", [] { return Bundle().CanShowUI(); });
    offer.Entry({.key = "Dc_HomeCardPack",
                 .place = EntryPlace::RightBar,
                 .view = "Prefabs/Activity/CardPack/DynamicHome_CardPack",
                 .open = [] { UIManager::Open<UIPopupCardPackController>(); }});
}

}
