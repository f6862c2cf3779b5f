#include "store/energy/UIBuyResourcesController.h"

#include "common/events/EventEnum.h"
#include "game/economy/UserData.h"
#include "platform/assets/Assets.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"

namespace Game {

namespace {

struct OfferWords {
    int resId;
    const char *title, *text;
};
constexpr OfferWords offerWords[] = {
    {UserData::Diamond, "UI_common_not_enough_gems", "UI_common_not_enough_gems_desc3"},
    {UserData::Energy, "UI_common_energy", "UI_RefillLives_text"},
    {UserData::Coin, "UI_common_not_enough_coins", "UI_common_not_enough_coins_desc3"},
};

}

void UIBuyResourcesController::PrivateAwake() {
    BindClick("Root/ContentGroup/FG/BuyButton", [this] { StoreModel::Instance().Purchase(shopId); });
    EventEnum::BUYSOURCES_PURCHASE.Listen({this, [this] { OnCloseClick(Outcome::Bought); }});
}

void UIBuyResourcesController::OnOpen() {
    const auto* words = std::ranges::find(offerWords, args.resId, &OfferWords::resId);
    bool hasWords = words != std::end(offerWords);
    Child<Text>("Root/BGGroup/TitleText").SetText(hasWords ? Localized(words->title) : "");
    Child<Text>("Root/ContentGroup/IntroduceText").SetText(hasWords ? Localized(words->text) : "");

    const auto offer = BuyResourceManager::Instance().GetBuyResourceData(args.resId);
    const Config::TableShop* row = offer ? StoreModel::GetShopConfigById(offer->shopId) : nullptr;
    bool isOnSale = row && StoreModel::Instance().IsOnSale(*row);
    const Node& card = Child("Root/ContentGroup/FG");
    card.Child<Text>("NumText").SetText(Format("{0:N0}", offer ? offer->rewardNum : 0));
    card.Child("Icon").SetActive(isOnSale);
    card.Child("BuyButton").SetActive(isOnSale);
    if (!isOnSale) return;
    shopId = offer->shopId;
    card.Child<Image>("Icon").SetSprite(Assets::FindSprite("CoomonAtlas", offer->iconName));
    card.Child<Text>("BuyButton/Text").SetText(StoreModel::Instance().GetPrice(shopId));
}

void UIBuyResourcesController::ClickUIMask() {
    if (canClickMask) OnCloseClick(Outcome::Declined);
}

void UIBuyResourcesController::OnCloseClick(Outcome outcome) {
    BuyResourceManager& shortcuts = BuyResourceManager::Instance();
    AnimCloseWindow({&shortcuts, [&shortcuts, offer = args, isDeclined = outcome == Outcome::Declined] {
                         shortcuts.SetResCloseData(offer.resId, isDeclined);
                         if (isDeclined)
                             shortcuts.TryShowBuyResource(offer.resId, offer.source, offer.data, offer.storeSource);
                     }});
}

}
