// Joins Three Sweet Jars and Three Biscuit Tins to the game.
#include "common/time/TimeTexts.h"
#include "config/global/GlobalConfigManager.h"
#include "events/offers/kit/OfferSetup.h"
#include "events/offers/one_or_all/OneOrAllDeal.h"
#include "events/offers/one_or_all/UIPopupThreeGiftController.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

MultipleGiftModel& Jars() {
    return MultipleGiftModel::Instance();
}

TrialSale WholeLevelOf(const OneOrAllDeal& deal) {
    if (!deal.CanShowJoin()) return {};
    const Config::ThreeGiftLevelConfig& level = *deal.ThreeGiftLevelConfigList();
    return {level.shopId, deal.DealOf(level).goods};
}

// No payment reaches the tins, so their trial hands them one itself.
ResList DeliverAllTins() {
    ThreeGiftModel& tins = ThreeGiftModel::Instance();
    TrialSale sale = WholeLevelOf(tins);
    if (const auto* row = Config::GlobalConfigManager::GetTableShopByID(sale.shopId)) tins.Deliver(*row);
    return sale.goods;
}

}

void AddMultipleGift(Feature& feature) {
    OfferSetup offer(feature, Jars(),
                     {.offer = [] { return WholeLevelOf(Jars()); },
                      .contents = {Config::MultipleGiftConfigManager::path, "contain", "containCount"}});
    offer.Window<UIPopupThreeGiftController>(Jars().Edition().window);
    UIManager::Instance()._WindowMetaPublic(Jars().Edition().window, UIWindowLayer::Normal, /*addUIMask=*/true);
    offer.PopUp("MultipleGiftModel.CanShowUI", [] { return Jars().CanShowUI(); });
    offer.Entry({.key = "Dc_HomeMultipleGift",
                 .place = EntryPlace::RightBar,
                 .view = "Prefabs/Activity/MultipleGift/DynamicHome_MultipleGift",
                 .open = [] { UIManager::Instance().OpenHomeWindow(Jars().Edition().window); },
                 .timeText = [] { return CommonUtils::IconTimeStr(Jars().GetActivityRewardLeftTime()); }});
}

void AddThreeGift(Feature& feature) {
    ThreeGiftModel& tins = ThreeGiftModel::Instance();
    EventSetup event(feature, tins, {.join = {}, .earn = DeliverAllTins});
    event.Window<UIPopupThreeGiftController>(tins.Edition().window);
}

}
