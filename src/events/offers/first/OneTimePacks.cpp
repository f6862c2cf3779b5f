// Joins the three packs to the game that a player is offered only once.
#include <string>
#include <string_view>

#include "ads/rules/AdSubSystem.h"
#include "config/global/ShopTables.h"
#include "events/offers/first/IcebreakingPackModel.h"
#include "events/offers/first/NewbieGiftkModel.h"
#include "events/offers/first/UIPopupIcebreakingPackController.h"
#include "events/offers/first/UIPopupNewbieGiftController.h"
#include "framework/DebugSwitches.h"
#include "framework/Feature.h"
#include "liveops/slots/HomeSlots.h"
#include "store/energy/NewbieGiftOffer.h"
#include "store/model/StoreModel.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/PlayersWindow.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

class BasketAfterRefill : public NewbieGiftOffer {
    bool CanShowUI(std::string_view source) override { return UIPopupNewbieGiftController::CanShowUI(source); }
};

bool PopUpFirstPack() {
    return !DebugSwitches::Instance().holdsPackPopUps && UIPopupIcebreakingPackController::CanShowUI();
}

template <class Model, class PackWindow>
void AddOneTimePack(Feature& feature, std::string_view path, HomePack::Kind entry, eProductType product) {
    feature.Window<PackWindow>(path);
    feature.Add(PlayersWindow{std::string(path)});
    feature.Add(HomePack{.kind = entry,
                         .isOpen = [] { return Model::Instance().IsOpen(); },
                         .secondsLeft = [] { return Model::Instance().GetPackCoolTime(); },
                         .open = [](std::string_view source) { UIManager::Open<PackWindow>({std::string(source)}); }});
    auto recordPurchases = [product] {
        StoreModel::Instance().AddOnGetIPARewardCallback(
            [](const Config::TableShop& row, const std::string&) { Model::Instance().RecordBuyItem(row.id); }, product);
    };
    feature.OnInit({&feature, recordPurchases});
}

}

void AddOneTimePacks(Feature& feature) {
    AddOneTimePack<IcebreakingPackModel, UIPopupIcebreakingPackController>(
        feature, UINameConst::UIPopupIcebreakingPack, HomePack::IceBreak, eProductType::IceBreakPack);
    feature.Add(AutoPopUp{.name = "UIPopupIcebreakingPackController.CanShowUI", .popAction = PopUpFirstPack});

    AddOneTimePack<IcebreakingPackRemoveAdsModel, UIPopupIcebreakingPackRemoveAdsController>(
        feature, UINameConst::UIPopupIcebreakingPackRemoveAds, HomePack::IceBreakRemoveAds,
        eProductType::IceBreakPackRemoveAds);
    feature.OnInit([] {
        AdSubSystem::Instance().passiveInterstitialEnded.Add(
            [] { UIPopupIcebreakingPackRemoveAdsController::CanShowUI(); });
    });

    AddOneTimePack<NewbieGiftkModel, UIPopupNewbieGiftController>(feature, UINameConst::UIPopupNewbieGift,
                                                                  HomePack::NewbieGift, eProductType::NewbieGift);
    feature.Provide<BasketAfterRefill>();
    feature.Add(AutoPopUp{.name = "UIPopupNewbieGiftController.CanShowUIBackHome",
                          .popAction = UIPopupNewbieGiftController::CanShowUIBackHome});
}

}
