#include "game/merge/popups/MergeInfoUpCell.h"

#include <utility>

#include "common/events/EventEnum.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/FlashSale.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/widgets/PriceButton.h"
#include "platform/core/Format.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"

namespace Game {

namespace {

std::optional<FlashSale::Offer> OfferOf(const TableMergeItem& item) {
    return FunctionUnlock::IsOpen(FuncUnlockType::FlashSale) ? FlashSale::Get().Find(item.id) : std::nullopt;
}

}

void MergeInfoUpCell::Init(const TableMergeItem& item, bool isCurrent, bool isLast) {
    mergeItem = &item;
    Node& cell = GetNode();
    bool isKnown = isCurrent || MergeManager::Instance().IsShowedItemId(item.id);
    cell.Child("Current").SetActive(isCurrent);
    cell.Child("Normal").SetActive(!isCurrent);
    cell.Child("Arrow").SetActive(!isLast);
    cell.Child("Icon").SetActive(isKnown);
    cell.Child("QuestionMark").SetActive(!isKnown);
    cell.Child<Text>("Text").SetText(Utils::FormatNumber(item.level));
    if (!isKnown) return;
    cell.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(item.id));

    cell.Child<Button>("Button").clicked.Add({this, &MergeInfoUpCell::OnClickBuy});
    if (OfferOf(item)) Every(this, "RefreshBuyInfo", 1, 1, [this] { RefreshBuyInfo(); });  // videos come and go
    EventEnum::FLASH_SALE_REFRESH.Listen({this, [this] { RefreshBuyInfo(); }});
    RefreshBuyInfo();
}

void MergeInfoUpCell::OfferAward(Callback<> take) {
    if (!MergeManager::Instance().IsGalleryAwardWaiting(mergeItem->id)) return;
    Node& award = Child("Award");
    award.SetActive(true);
    award.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(mergeItem->gallery_award[0]));
    award.Child<Text>("Count").SetText("+" + Utils::FormatNumber(mergeItem->gallery_award[1]));
    award.Child<Button>("").clicked.Add(std::move(take));
    RefreshBuyInfo();
}

void MergeInfoUpCell::TakeAward() {
    if (!MergeManager::Instance().IsGalleryAwardWaiting(mergeItem->id)) return;
    ResData award{mergeItem->gallery_award[0], mergeItem->gallery_award[1]};
    MergeManager::Instance().RecordItemGalleryAwards(mergeItem->id);
    UserData::Instance().AddRes(award, {Protocol::ITEM_CHANGE_REASON_GET_GALLERY});
    FlyObjectManager::Instance().FlyCurrency(CurrencyGroupManager::Instance().GetCurrencyUseController(), award,
                                             Child("Award").Position(), payoutFlight);
    Child("Award").SetActive(false);
}

// The shop may change its list, and with it the price, while the window is open.
void MergeInfoUpCell::BindVideoButton(std::string_view placement) {
    if (std::exchange(videoPlacement, placement) == placement) return;
    RewardedVideos::Get().MakeButton(Child("ButtonRv"), {.placement = placement,
                                                         .style = RewardedVideos::ButtonStyle::Normal,
                                                         .done = {this,
                                                                  [this](bool watched) {
                                                                      if (watched) OnVideo();
                                                                  }},
                                                         .pressed = {this, &MergeInfoUpCell::OnPressVideo}});
}

// A gift comes before a price: nobody shall buy by mistake what they only wanted to take.
void MergeInfoUpCell::RefreshBuyInfo() {
    auto offer = Child("Award").IsActiveSelf() ? std::nullopt : OfferOf(*mergeItem);
    bool forVideos = offer && !offer->placement.empty();
    if (forVideos) BindVideoButton(offer->placement);
    const Node& cell = GetNode();
    cell.Child("ButtonRv").SetActive(forVideos);
    cell.Child("ButtonRv/Grey").SetActive(forVideos && !RewardedVideos::Get().CanPlayRV(offer->placement));
    cell.Child("Button").SetActive(offer && !forVideos);
    if (forVideos)
        cell.FindDeep("Count")->Child<Text>("").SetText(
            offer->price > 1 ? Format("{0}/{1}", offer->watched, offer->price) : "");
    else if (offer)
        cell.Child<PriceButton>("Button").SetPrice({UserData::Diamond, offer->price});
}

void MergeInfoUpCell::Report(Protocol::GameEventType event, const char* paidWith, const char* place) const {
    GameBIManager::Instance().SendGameEvent(event, paidWith, std::to_string(mergeItem->id), place);
}

void MergeInfoUpCell::OnClickBuy() {
    auto offer = OfferOf(*mergeItem);
    if (!offer || !offer->placement.empty()) return;
    Report(Protocol::GAME_EVENT_SHOP_FLASHSALE_BUY, "gem", "2");
    UserData& player = UserData::Instance();
    if (!player.CanAfford(UserData::Diamond, offer->price))
        return CommonUtils::OpenCommonConfirmWindow(
            {.DescString = Localized("UI_info_text14"),
             .OKCallback = [] { BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, "", "", ""); },
             .OKButtonText = Localized("question_gems")});
    UserData::Reason reason = Protocol::ITEM_CHANGE_REASON_SHOP_FLASH_SALE;
    reason.data1 = std::to_string(mergeItem->id);
    reason.data2 = "2";
    player.ConsumeRes(UserData::Diamond, offer->price, reason);
    AddRewardItem();
    Report(Protocol::GAME_EVENT_SHOP_FLASHSALE_GET, "gem", "2");
}

void MergeInfoUpCell::OnPressVideo() {
    if (OfferOf(*mergeItem)) Report(Protocol::GAME_EVENT_SHOP_FLASHSALE_BUY, "rv", "3");
}

void MergeInfoUpCell::OnVideo() {
    Report(Protocol::GAME_EVENT_SHOP_FLASHSALE_GET, "rv", "2");
    if (!FlashSale::Get().AddWatchRvCount(mergeItem->id)) return RefreshBuyInfo();
    Report(Protocol::GAME_EVENT_SHOP_FLASHSALE_GET, "rv", "");
    AddRewardItem();
}

// The item is the player's; then it flies to the others that wait.
void MergeInfoUpCell::AddRewardItem() {
    int id = mergeItem->id;
    FlashSale::Get().BuyFlashSaleItem(id);
    RefreshBuyInfo();
    MergeManager::Instance().AddRewardItem(id, MergeBoardEnum::Main);
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_ITEM_CHANGE_SHOP_FLASH_SALE,
                                              .itemAId = id,
                                              .ItemALevel = mergeItem->level,
                                              .isChange = true});
    const ResData bought{id, 1};
    auto fly = [bought, from = GetNode().Position(), expected = CurrencyGroupManager::Instance().Expect(bought)] {
        FlyObjectManager::Instance().FlyToItemTarget(bought, from, {.time = 1.2f, .srcScale = 2, .destScale = 1});
    };
    constexpr double scrolling = 0.25;  // seconds until the order strip shows them
    MergeMainController* screen = MergeMainController::Get();
    if (!screen || !screen->GetNode().IsActive()) return fly();
    screen->RevealRewardButton();
    After(screen, scrolling, fly);
}

}
