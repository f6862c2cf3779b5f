// Joins The Parcel Path and Bottle Post to the game.
#include <string>
#include <string_view>

#include "events/offers/kit/OfferSetup.h"
#include "events/offers/link/GiftBagLinkModels.h"
#include "events/offers/link/UIGiftBagLinkController.h"
#include "platform/data/JsonValue.h"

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
    const char *category, *show, *reset, *setEnd, *group, *index;  // of the debug options
};

// Skips the free steps before the next paid one.
TrialSale NextPaidPack(GiftBagLinkChain& chain) {
    for (int index = chain.GetCurIndex(); const Config::GiftBagLinkResource* pack = chain.StepAt(index); ++index) {
        if (!pack->IsPaid()) continue;
        chain.SetCurIndex(index);
        return {pack->ConsumeAmount, pack->Rewards()};
    }
    return {};
}

void AddChainOptions(Feature& feature, GiftBagLinkChain& chain, const ChainNames& names) {
    constexpr int lastSeconds = 10;
    feature.Option({names.show, names.category, "显示礼包链"},
                   [&chain] { UIManager::Instance().OpenHomeWindow(chain.Edition().window); });
    feature.Option({names.reset, names.category, "重置礼包链"}, [&chain] { chain.ClearStorage(); });
    feature.Option({names.setEnd, names.category, "倒计时10秒"}, [&chain] { chain.SetTempEndTime(lastSeconds); });
    feature.Option({names.group, names.category, "当前分组"}, nullptr, [&chain] { return chain.GetCurActiveId(); });
    feature.Option(
        {names.index, names.category, "当前索引"}, [&chain](int index) { chain.SetCurIndex(index); },
        [&chain] { return chain.GetCurIndex(); });
}

void AddChain(Feature& feature, GiftBagLinkChain& chain, const ChainNames& names) {
    OfferSetup offer(
        feature, chain,
        {.offer = {&chain, [&chain] { return NextPaidPack(chain); }}, .contents = {names.sheets, "RewardID", "Amount"}},
        {.join = {&chain, [&chain] { chain.UpdateActivityState(); }}, .earn = {}});
    offer.Window<UIGiftBagLinkController>(chain.Edition().window);
    offer.PopUp(names.popUp, {&chain, [&chain] { return UIGiftBagLinkController::CanShowUI(chain); }});
    offer.Entry<Home_GiftBagLink>(
        {.key = names.entryKey,
         .view = std::string(names.entryView),
         .open = {&chain, [&chain] { UIGiftBagLinkController::Open(chain); }},
         .isShown = {&chain, [&chain] { return chain.ShowEntrance(); }},
         .redDot = {&chain, [&chain] { return chain.StepAt(chain.GetCurIndex())->IsFree(); }}});
    AddChainOptions(feature, chain, names);
}

}

void AddGiftBagLinks(Feature& feature) {
    AddChain(feature, GiftBagLinkModel::Instance(),
             {.sheets = Config::GiftBagLinkConfigManager::path,
              .popUp = "UIGiftBagLinkController.CanShowUI",
              .entryKey = ActivityDynamicEntryConst::Dc_HomeGiftBagLink,
              .entryView = "Prefabs/Activity/GiftBagLinkOne/DynamicHome_GiftBagLink",
              .category = "礼包链",
              .show = "ShowGiftLink",
              .reset = "ResetGiftLink",
              .setEnd = "GiftLinkSetEnd",
              .group = "GiftBagLinkCurGroup",
              .index = "GiftBagLinkCurIndex"});
    AddChain(feature, GiftBagLinkTwoModel::Instance(),
             {.sheets = Config::GiftBagLinkTwoConfigManager::path,
              .popUp = "Activity.GiftBagLinkTwo.UIGiftBagLinkController.CanShowUI",
              .entryKey = ActivityDynamicEntryConst::Dc_HomeGiftBagLinkTwo,
              .entryView = "Prefabs/Activity/GiftBagLinkTwo/DynamicHome_GiftBagLink",
              .category = "礼包链2",
              .show = "ShowGiftBagLinkTwo",
              .reset = "ResetGiftBagLinkTwo",
              .setEnd = "GiftBagLinkTwoSetEnd",
              .group = "GiftBagLinkTwoCurGroup",
              .index = "GiftBagLinkTwoCurIndex"});
}

}
