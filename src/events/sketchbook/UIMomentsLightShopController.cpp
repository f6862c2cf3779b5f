#include "events/sketchbook/UIMomentsLightShopController.h"

#include <algorithm>
#include <string>

#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdSubSystem.h"
#include "common/view/ShieldButtonOnClick.h"
#include "events/sketchbook/MomentsLightModel.h"
#include "framework/Presence.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/UserData.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopCounter.h"
#include "ui/dialogs/NoticeUIData.h"

namespace Game {

namespace {

void ShowLeft(const Node& card, int left) {
    card.Child<Text>("LeftText").SetText(Localized("sketchbook_left", left));
}

// The list may change during the video. What was offered is given, and counts in the list that it came from.
void BindVideo(Node& button, const StoreItemPtr& item) {
    auto isLeft = [item] { return SaleItem::PurchasesLeft(*item) > 0; };
    auto watched = [item](bool toTheEnd) {
        if (toTheEnd) Sketchbook().TakeForVideo(*item);
    };
    UIAdRewardButton::Create(button, {.placement = ADConstDefine::RV_DRAW_PEN,
                                      .style = UIAdRewardButton::ButtonStyle::Disable,
                                      .done = {Presence::Owner(), watched},
                                      .check = {&button, isLeft}});
}

void ShowBundle(const Node& card, int left) {
    ShowLeft(card, left);
    const Node& button = card.Child("BuyButton");
    button.Child<Button>("").SetInteractable(left > 0);
    button.Child("Price").SetActive(left > 0);
    for (const char* part : {"GreyBG", "GreyText"}) button.Child(part).SetActive(left < 1);
}

}

void UIMomentsLightShopController::PrivateAwake() {
    const auto& sheets = MomentsLightConfigManager::Instance();
    Node &featured = Child("Root/RainbowPalettegGroup"), &normal = Child("Root/TwoLayout/ShopItem");
    featured.SetActive(false);
    for (const MomentsLightBundleItem& bundle : sheets.MomentsLightBundleItemList) {
        bool isFeatured = bundle.Type == MomentsLightBundleItem::Featured;
        if (isFeatured && featured.IsActiveSelf()) continue;
        AddBundle(isFeatured ? featured : *Node::Copy(normal, normal.Parent()), bundle);
    }
    EventEnum::MomentsLightBrushChanged.Listen({this, [this] { Refresh(); }});
    Every(this, "Refresh", 0, 1, [this] { Refresh(); });
    Refresh();
}

void UIMomentsLightShopController::AddBundle(Node& card, const MomentsLightBundleItem& bundle) {
    const Deal deal{.shopId = bundle.ShopItemId,
                    .pack = bundle.Id,
                    .goods = ResData::FromLists(bundle.BundleItemList, bundle.BundleItemCountList)};
    card.SetActive(true);
    if (Node* title = card.Find("TitleText")) title->Child<Text>("").SetText(Localized(std::string(bundle.Name)));
    card.Child<RewardRow>("Items").Show(deal.goods, {.isForSale = true});
    card.Child<Text>("BuyButton/Price/Text").SetText(StoreModel::Instance().GetPrice(bundle.ShopItemId));
    auto buy = [deal] { Sketchbook().Sell(deal); };
    CommonUtils::SetShieldButUnEnable(BindClick("BuyButton", buy, &card));
    bundles.push_back({Ref(&card), &bundle});
}

void UIMomentsLightShopController::AddDailyItem(Node& card, size_t place) {
    card.SetName(Format("Today{0}", place + 1));
    card.SetActive(true);
    CommonUtils::SetShieldButUnEnable(BindClick(
        "BuyButton", [this, place] { BuyDailyItem(place); }, &card));
    BindClick(
        "HelpButton", [] { CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("sketchbook_shop_help")}); },
        &card);
    dailyItems.push_back({&card});
}

void UIMomentsLightShopController::Refresh() {
    for (const BundleCard& card : bundles) ShowBundle(*card.node, Sketchbook().BundlesLeft(*card.bundle));
    const Node& daily = Child("Root/ThreeLayout/ShopItem");
    for (size_t place = dailyItems.size(); place < Sketchbook().GetMomentsLightDailyItems().Count(); ++place)
        AddDailyItem(*Node::Copy(daily, daily.Parent()), place);
    for (size_t place = 0; place < dailyItems.size(); ++place) ShowDailyItem(place);
    // The sheets may list more than the three and two for which there is room.
    ShrinkInto(Child("Root/ThreeLayout"), {652, 268});
    ShrinkInto(Child("Root/TwoLayout"), {652, 296});
}

void UIMomentsLightShopController::ShowDailyItem(size_t place) {
    auto& [node, forVideo] = dailyItems[place];
    Node& card = *node;
    const auto& items = Sketchbook().GetMomentsLightDailyItems();
    const bool isListed = place < items.Count();
    const bool isVideo = isListed && items[place]->priceType == MomentsLightDailyItem::Video;
    card.SetActive(isListed && !(isVideo && AdSubSystem::Instance().IsFailedByRvConfiged(ADConstDefine::RV_DRAW_PEN)));
    if (!card.IsActiveSelf()) return;

    const StorageStoreItem& item = *items[place];
    const int left = item.canBuyCount - item.buyCount;
    ShowLeft(card, left);
    card.Child<RewardRow>("Items").Show({{item.itemId, item.itemCount}});
    Node& buy = card.Child("BuyButton");
    buy.SetActive(!isVideo);
    if (left > 0)
        ShopCounter::ShowGemPrice(buy, item.priceType == MomentsLightDailyItem::Gems ? int{item.price} : 0);
    else
        ShopCounter::ShowSoldOut(buy);
    Node& watch = card.Child("ButtonRv");
    watch.SetActive(isVideo);
    if (isVideo && forVideo != items[place]) BindVideo(watch, forVideo = items[place]);
    card.Child("LeftText").SetActive(left > 0);
    card.Child("RefreshGroup").SetActive(left < 1);
    card.Child<Text>("RefreshGroup/TimeText").SetText(Sketchbook().GetRefreshText());
}

void UIMomentsLightShopController::BuyDailyItem(size_t place) {
    const auto& items = Sketchbook().GetMomentsLightDailyItems();
    if (place >= items.Count()) return;  // another run has begun, and the card is about to go
    const StorageStoreItem& item = *items[place];
    const bool isShortOfGems =
        item.priceType == MomentsLightDailyItem::Gems && !UserData::Instance().CanAfford(UserData::Diamond, item.price);
    if (!isShortOfGems) {
        Sketchbook().BuyDailyItem(place);
        return;
    }
    CommonUtils::OpenCommonConfirmWindow(
        {.DescString = Localized("UI_info_text14"),
         .OKCallback = {this, [] { BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, "", "", ""); }},
         .OKButtonText = Localized("question_gems")});
}

}
