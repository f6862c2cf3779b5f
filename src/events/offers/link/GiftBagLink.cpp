// Joins The Parcel Path and Bottle Post to the game.
#include <string>
#include <string_view>

#include "events/offers/kit/OfferSetup.h"
#include "events/offers/link/GiftBagLinkModels.h"
#include "events/offers/link/UIGiftBagLinkController.h"

namespace Game {

namespace {

// Hides as soon as the last step has been taken.
class Home_GiftBagLink : public EventIcon {
    void OnBound() override {
        Owner<GiftBagLinkChain>().Edition().openRefresh.Listen({this, [this] { UpdateUI(); }});
    }
};

// The names under which a chain is registered.
struct ChainNames {
    std::string_view sheets, popUp, entryKey, entryView;
};

void AddChain(Feature& feature, GiftBagLinkChain& chain, const ChainNames& names) {
    OfferSetup offer(feature, chain,
                     {.offer = {&chain, [&chain] { return chain.SkipToPaidStep(); }},
                      .contents = {names.sheets, "RewardID", "Amount"}},
                     {.join = {&chain, [&chain] { chain.UpdateActivityState(); }},
                      .earn = {},
                      .claim = {&chain, [&chain] { chain.TakeFreeSteps(); }}});
    offer.Window<UIGiftBagLinkController>(chain.Edition().window);
    offer.PopUp(names.popUp, {&chain, [&chain] { return UIGiftBagLinkController::CanShowUI(chain); }});
    offer.Entry<Home_GiftBagLink>(
        {.key = names.entryKey,
         .place = EntryPlace::RightBar,
         .view = std::string(names.entryView),
         .open = {&chain, [&chain] { UIGiftBagLinkController::Open(chain); }},
         .isShown = {&chain, [&chain] { return chain.ShowEntrance(); }},
         .redDot = {&chain, [&chain] { return chain.HasPacks() && chain.CurrentStep()->IsFree(); }}});
    feature.OnLoad(LoadStep::OtherModels, {&chain, &GiftBagLinkChain::NameOldRun});
}

}

void AddGiftBagLinks(Feature& feature) {
    AddChain(feature, GiftBagLinkModel::Instance(),
             {.sheets = Config::GiftBagLinkConfigManager::path,
              .popUp = "UIGiftBagLinkController.CanShowUI",
              .entryKey = "Dc_HomeGiftBagLink",
              .entryView = "Prefabs/Activity/GiftBagLinkOne/DynamicHome_GiftBagLink"});
    UIManager::Instance()._WindowMetaPublic(UINameConst::UIGiftBagLinkTwo, UIWindowLayer::Normal, /*addUIMask=*/true);
    AddChain(feature, GiftBagLinkTwoModel::Instance(),
             {.sheets = Config::GiftBagLinkTwoConfigManager::path,
              .popUp = "Activity.GiftBagLinkTwo.UIGiftBagLinkController.CanShowUI",
              .entryKey = "Dc_HomeGiftBagLinkTwo",
              .entryView = "Prefabs/Activity/GiftBagLinkTwo/DynamicHome_GiftBagLink"});
}

}
