#include "events/offers/deals/UINewDailNewyBundleItem.h"

#include <algorithm>

#include "common/view/ShieldButtonOnClick.h"
#include "config/global/ShopTables.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/packs/OfferButton.h"
#include "events/offers/OfferEvents.h"
#include "events/offers/deals/NewDailyPackModel.h"
#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/GiftPacks.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UINewDailNewyBundleItem::OnCreate() {
    EventEnum::NewDaily_Pack_REFRESH.Listen({this, &UINewDailNewyBundleItem::OnDealBought});
    CommonUtils::SetShieldButUnEnable(&Child("ButtonBuy/Button"));  // for who cancels the payment and taps again
}

void UINewDailNewyBundleItem::Init(const StorageNewDailyPackItem& pack,
                                   const Config::TableNewDailyPackPackageConfig* packInfo, const std::string& source) {
    constexpr int bestValue = 2;
    deal = NewDailyPackModel::DealOf(pack);
    openSource = source;

    ResList contents = deal.goods;
    contents.resize(std::min(contents.size(), MaxItemCount));
    for (const ResData& reward : contents)
        if (!UserData::IsResource(reward.id) && !Config::GameConfigManager::GetItemConfig(reward.id))
            Log::Error("Get MergeItemConfig---null {0}", reward.id);
    ShowContents(contents);

    Child<Text>("BundleText").SetText(Localized(packInfo ? std::string(packInfo->name) : "daily_deals_title"));
    Child("TagGroup").SetActive(packInfo && packInfo->best_deal == bestValue);
    Child<Text>("TagGroup/Text").SetText(Localized("UI_shop_tag_bestvlaue"));
    Child<Text>("Sold/Text").SetText(Localized("daily_deals_sold"));
    Child<OfferButton>("ButtonBuy").clicked = {this, &UINewDailNewyBundleItem::Buy};
    UpDateUI();
}

void UINewDailNewyBundleItem::UpDateUI() {
    using enum OfferButton::State;
    const bool isSold = !NewDailyPackModel::Instance().IsCanBuyItem(deal.shopId);
    Child<OfferButton>("ButtonBuy").Show(isSold ? Taken : Open, deal.shopId);
    Child("Sold").SetActive(isSold);
}

void UINewDailNewyBundleItem::ShowContents(const ResList& contents) {
    Child<RewardRow>("RewardGroup").Show(contents, {.isForSale = true});
}

void UINewDailNewyBundleItem::OnDealBought(int boughtShopId) {
    if (!GetNode().IsActiveSelf()) return;  // today's set does not need this card
    UpDateUI();
    if (boughtShopId == deal.shopId)
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_PACK_BUY_SUCCESS, openSource, "Daily");
}

void UINewDailNewyBundleItem::Buy() const {
    NewDailyPackModel::Instance().Sell(deal, openSource);
    ReportBuyClick();
}

void UINewDailNewyBundleItem::ReportBuyClick() const {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_PACK_BUY, openSource);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEW_DAILY_DEALS_PURCHASE, openSource,
                                            std::to_string(deal.pack));
}

// ---- The narrower layout

void UINewDailyBundleItem::ShowContents(const ResList& contents) {
    constexpr size_t slots = 3;
    auto fill = [&](Node& slot, size_t index, bool isUsed) {
        slot.SetActive(isUsed && index < contents.size());
        if (slot.IsActiveSelf()) ShowPrize(slot, contents[index], {.isForSale = true});
    };
    const bool needsGroup = contents.size() > slots;
    const size_t large = needsGroup ? slots - 1 : slots;
    Child("RewardGroup/Item4").SetActive(needsGroup);
    for (size_t i = 0; i < slots; ++i) {
        fill(Child(Format("RewardGroup/Item{0}", i + 1)), i, i < large);
        fill(Child(Format("RewardGroup/Item4/{0}", i + 1)), large + i, needsGroup);
    }
}

void UINewDailyBundleItem::ReportBuyClick() const {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_PACK_BUY, openSource);
}

}
