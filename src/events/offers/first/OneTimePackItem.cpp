#include "events/offers/first/OneTimePackItem.h"

#include <algorithm>
#include <string>

#include "common/view/ShieldButtonOnClick.h"
#include "config/global/ShopTables.h"
#include "events/kit/packs/OfferButton.h"
#include "events/offers/first/IcebreakingPackModel.h"
#include "events/offers/first/NewbieGiftkModel.h"
#include "game/rewards/RewardRow.h"
#include "liveops/groups/AdOfferTables.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void OneTimePackItem::Init(OneTimePack& offered, const PackTerms& terms) {
    constexpr size_t slots = 4;
    if (!pack) offered.names.refresh.Listen({this, &OneTimePackItem::UpDateUI});
    pack = &offered;
    deal = terms.deal;
    ShowLabels(terms);

    ResList shown = deal.goods;
    shown.resize(std::min(shown.size(), slots));
    auto& goods = Child<RewardRow>("RewardGroup");
    goods.Show(shown, {.info = PrizeInfo::Source});
    goods.PopIn();

    CommonUtils::SetShieldButUnEnable(&Child("BuyButton/Button"));  // for who cancels the payment and taps again
    Child<OfferButton>("BuyButton").clicked = {this, &OneTimePackItem::Buy};
    UpDateUI();
}

void OneTimePackItem::UpDateUI() {
    using enum OfferButton::State;
    Child<OfferButton>("BuyButton").Show(pack->IsCanBuyItem(deal.shopId) ? Open : Taken, deal.shopId);
}

void OneTimePackItem::ShowLabels(const PackTerms& terms) {
    Child<Text>("Text").SetText(Localized(terms.titleKey));
}

void OneTimePackItem::Buy() const {
    pack->Sell(deal);
    ReportBuyClick();
}

void UIIcebreakingPackItem::ReportBuyClick() const {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ICEBREAK_PURCHASE);
}

void UIIcebreakingPackRemoveAdsItem::ShowLabels(const PackTerms&) {
    const bool removesAds = IcebreakingPackRemoveAdsModel::Instance().GetIceBreakingPacks().front()->RemoveAds == 1;
    Child("Text").SetActive(removesAds);
}

void NewbieGiftkItem::ShowLabels(const PackTerms& terms) {
    OneTimePackItem::ShowLabels(terms);
    Child<Text>("TagGroup/Image/Text")
        .SetText(Utils::FormatNumber(NewbieGiftkModel::GetNewbieGift()->discount) + "% \n");
}

void NewbieGiftkItem::ReportBuyClick() const {
    if (const Config::TableNewbieGift* row = NewbieGiftkModel::GetNewbieGift())
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEWBIEBENEFITS_PURCHASE, std::to_string(row->id));
}

}
