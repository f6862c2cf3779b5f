// Joins the three packs to the game that a player is offered only once.
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "ads/rules/AdSubSystem.h"
#include "events/kit/packs/EventPacks.h"
#include "events/offers/first/IcebreakingPackModel.h"
#include "events/offers/first/NewbieGiftkModel.h"
#include "events/offers/first/UIPopupIcebreakingPackController.h"
#include "events/offers/first/UIPopupNewbieGiftController.h"
#include "framework/Feature.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "liveops/slots/HomeSlots.h"
#include "store/energy/NewbieGiftOffer.h"
#include "store/model/ShopShorthands.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/popups/OfferTurns.h"
#include "ui/windows/PlayersWindow.h"

namespace Game {

namespace {

class BasketAfterRefill : public NewbieGiftOffer {
    bool CanShowUI(std::string_view source) override { return UIPopupNewbieGiftController::CanShowUI(source); }
};

constexpr ContentColumns columnsOfAdSheet{AdConfigExtendConfigManager::path, "Content", "Count"};

int CountAdRemoval() {
    return SavedHome().shopData->gotNoAds ? 1 : 0;
}

template <class Model, class PackWindow>
void OpenFromIcon(std::string_view source) {
    if (UIManager::Open<PackWindow>({std::string(source)})) Model::Instance().NoteSeenToday();
}

template <class Model, class PackWindow>
void AddOneTimePack(Feature& feature, std::string_view path, HomePack::Kind entry, PurchaseTrial trial) {
    feature.Window<PackWindow>(path);
    feature.Add(PlayersWindow{std::string(path)});
    feature.Add(HomePack{.kind = entry,
                         .isOpen = [] { return Model::Instance().GetPackCoolTime() > 0; },
                         .secondsLeft = [] { return Model::Instance().GetPackCoolTime(); },
                         .open = OpenFromIcon<Model, PackWindow>});
    trial.offer = [] {
        SavedHome().shopData->gotNoAds = false;
        Model::Instance().ClearPack();
        const std::optional<PackTerms> terms = Model::Instance().Terms();
        return terms ? TrialSale{terms->deal.shopId, terms->deal.goods} : TrialSale{};
    };
    AddPackProduct(feature, Model::Instance(), std::move(trial));
}

}

void AddOneTimePacks(Feature& feature) {
    AddOneTimePack<IcebreakingPackModel, UIPopupIcebreakingPackController>(
        feature, UINameConst::UIPopupIcebreakingPack, HomePack::IceBreak, {.contents = columnsOfAdSheet});
    feature.Add(AutoPopUp{.name = "UIPopupIcebreakingPackController.CanShowUI",
                          .popAction = UIPopupIcebreakingPackController::CanShowUI,
                          .sells = [] { return true; },
                          .needsNoEvent = true});

    AddOneTimePack<IcebreakingPackRemoveAdsModel, UIPopupIcebreakingPackRemoveAdsController>(
        feature, UINameConst::UIPopupIcebreakingPackRemoveAds, HomePack::IceBreakRemoveAds,
        {.contents = columnsOfAdSheet, .extras = CountAdRemoval});
    feature.OnInit([] {
        AdSubSystem::Instance().passiveInterstitialEnded.Add([] {
            if (!OfferTurns::HasOneBeen() && UIPopupIcebreakingPackRemoveAdsController::CanShowUI())
                OfferTurns::Note(UINameConst::UIPopupIcebreakingPackRemoveAds);
        });
    });

    AddOneTimePack<NewbieGiftkModel, UIPopupNewbieGiftController>(
        feature, UINameConst::UIPopupNewbieGift, HomePack::NewbieGift,
        {.contents = {"configs/global/newbiegift", "content", "count"}});
    feature.Provide<BasketAfterRefill>();
    feature.Add(AutoPopUp{.name = "UIPopupNewbieGiftController.CanShowUIBackHome",
                          .popAction = UIPopupNewbieGiftController::CanShowUIBackHome,
                          .sells = [] { return true; }});
}

}
