#include "events/album/windows/CardShops.h"

#include <utility>

#include "common/view/ShieldButtonOnClick.h"
#include "events/album/model/CardAlbum.h"
#include "events/album/windows/CardBookPage.h"
#include "events/album/windows/CardFace.h"
#include "events/album/windows/CardShows.h"
#include "events/kit/model/SheetRows.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/Prize.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/widgets/Replay.h"

namespace Game {

namespace {

// The button has a face for each case, and the price on both.
void ShowStarPrice(Node& button, int price, bool isAffordable) {
    for (const auto& [name, isShown] : {std::pair("Text", isAffordable), std::pair("GreyText", !isAffordable)}) {
        button.Child<Text>(name).SetText(Utils::FormatNumber(price));
        button.Child(name).SetActive(isShown);
    }
}

void ShowStars(Node& label) {
    label.Child<Text>("").SetText(Localized("album_star_count", CardCollectionModel::GetTotalStarCount()));
}

}

// --- The boxes

void UIPopupCardShopMainBuyController::PrivateAwake() {
    BindClick("Root/PacksButton", UICardGiftController::Open);
    EventEnum::REFRESH_CARD_STAR.Listen({this, &UIPopupCardShopMainBuyController::Refresh});
    EventEnum::CARD_COUNT_CHANGE.Listen(Callback<>(this, &UIPopupCardShopMainBuyController::Refresh));
}

void UIPopupCardShopMainBuyController::OnOpen() {
    CardFace::CloseWithAlbum(*this);
    int place = 0;
    for (const auto& box : CardAlbum::Sheets().CardCollectionExchangePackList) {
        Node* offer = FindObj(Format("Root/Content/Item{0}", place++));
        if (!offer) break;
        Node* help = &offer->Child("RewardGroup/HelpButton");
        RewardTipController::RegisterTips(*help);
        BindClick(
            "RewardGroup/HelpButton", [help, &box] { RewardTipController::ShowAbove(*help, box.Rewards()); }, offer);
        BindClick(
            "BuyButton", [this, &box, offer] { Choose(box, *offer); }, offer);
    }
    Refresh();
}

void UIPopupCardShopMainBuyController::Refresh() {
    ShowStars(Child("Root/Number/Layout/Text"));
    const int stars = CardCollectionModel::GetTotalStarCount();
    int place = 0;
    for (const auto& box : CardAlbum::Sheets().CardCollectionExchangePackList) {
        Node* offer = FindObj(Format("Root/Content/Item{0}", place++));
        if (!offer) break;
        Node& button = offer->Child("BuyButton");
        ShowStarPrice(button, box.NeedStar, stars >= box.NeedStar);
        button.Child("BG").SetActive(stars >= box.NeedStar);
        button.Child("GreyBG").SetActive(stars < box.NeedStar);
    }
}

void UIPopupCardShopMainBuyController::Choose(const Config::CardCollectionExchangePack& box, Node& offer) {
    if (CardCollectionModel::GetTotalStarCount() >= box.NeedStar) {
        UIManager::Open<UIPopupCardShopMainController>({&box});
        return;
    }
    Node* tip = &offer.Child("BuyButton/Tip");
    tip->SetActive(true);
    After(
        tip, 1, [tip] { tip->SetActive(false); }, ClockKind::Real);
}

// --- The cards that go

void UIPopupCardShopMainController::PrivateAwake() {
    BindClick("Root/Button", [this] { OnExchange(); });
}

void UIPopupCardShopMainController::OnOpen() {
    if (!args.box) return;
    CardFace::CloseWithAlbum(*this);
    isAsked = false;
    costList = CardCollectionModel::GetCardListByValue(args.box->NeedStar);
    const std::vector<Node*> places =
        CardFace::ShowCopies(Child("Root/Scroll View/Viewport/Content/Card"), costList.entries.size());
    for (size_t i = 0; i < places.size(); ++i) {
        const auto& [card, copies] = costList.entries[i];
        for (const char* other : {"NotHave", "UniversalCard"}) places[i]->Child(other).SetActive(false);
        places[i]->Child("Have").SetActive(true);
        CardFace::ShowOwned(places[i]->Child("Have"), card, copies, /*isNew=*/false);
    }
    Child<Text>("Root/UseText1").SetText(Localized("album_use", costList.CopyCount(), costList.StarCount()));
}

void UIPopupCardShopMainController::OnExchange() {
    if (!args.box || std::exchange(isAsked, true)) return;
    if (!CardCollectionModel::Swap(*args.box, costList)) return AnimCloseWindow();
    SwapArgs swapped{args.box, CurrencyGroupManager::Instance().Expect(args.box->Rewards())};
    AnimCloseWindow(Unowned([swapped] { UIManager::Open<UIPopupCardShopRewardController>(swapped); }));
}

// --- What was in the box

void UIPopupCardShopRewardController::PrivateAwake() {
    BindGoOn("Root/ButtonClose", [this] { Collect(); });
}

void UIPopupCardShopRewardController::OnOpen() {
    if (!args.box) return;
    const ResList rewards = args.box->Rewards();
    const std::vector<Node*> cells = CardFace::ShowCopies(Child("Root/Reward/Item"), rewards.size());
    prizes.clear();
    for (size_t i = 0; i < cells.size(); ++i) {
        prizes.push_back(RewardData::FromSlot(*cells[i]));
        prizes.back().UpdateReward(rewards[i]);
        cells[i]->Child<Text>("Num").SetText(AmountText(rewards[i]));
    }
    Child<Image>("Root/BoxGroup/Icon").SetSprite(Assets::FindSprite("CardCommonAtlas", args.box->BoxIcon));
    AudioManager::PlaySound("cardredeem_open");
    canGoOn = false;
    After(this, 1, [this] { canGoOn = true; });
}

void UIPopupCardShopRewardController::Collect() {
    FlyObjectManager::Instance().FlyObject(prizes, nullptr);
    args.expected.Release();  // the flights hold the counters back from here on
    AnimCloseWindow();
}

// --- Packs

void UICardGiftController::Open() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GALLERY_STARCHEST_SHOW);
    UIManager::Instance().OpenHomeWindow(UINameConst::UIMainCardGift);
}

void UICardGiftController::OnOpen() {
    CardFace::CloseWithAlbum(*this);
    packages.clear();
    auto theme = CardCollectionModel::ThemeInUse();
    if (theme) {
        Child<Text>("Root/GiftGroup1/Title/Text").SetText(Localized(theme->Row().Name));
        for (const auto* package : RowsNamed(CardAlbum::Sheets().CardPackage, theme->Row().CardPackages))
            if (package->Cost >= 1) packages.push_back(package);
    }
    Child("Root/GiftGroup1").SetActive(theme.has_value());
    Child("Root/GiftGroup2").SetActive(false);
    Refresh();
}

void UICardGiftController::Refresh() {
    ShowStars(Child("Root/StarNum/Num"));
    const int stars = CardCollectionModel::GetTotalStarCount();
    for (size_t i = 0; Node* slot = FindObj(Format("Root/GiftGroup1/{0}", i + 1)); ++i) {
        slot->SetActive(i < packages.size());
        if (!slot->IsActiveSelf()) continue;
        const auto* package = packages[i];
        slot->Child<Image>("Icon").SetSprite(
            Assets::FindSprite(Format("Card{0}Atlas", int{package->ThemeId}), package->IconSprite));
        const bool isAffordable = stars >= package->Cost;
        auto& button = slot->Child<Button>("Button");
        button.SetInteractable(isAffordable);
        button.Child<Image>("").SetSprite(Assets::FindSprite(isAffordable ? "button-blue" : "button-grey"));
        ShowStarPrice(button.GetNode(), package->Cost, isAffordable);
        CommonUtils::SetShieldButUnEnable(BindClick(  // only the stars say whether it works
            "Button", [this, package] { Buy(*package); }, slot));
    }
}

void UICardGiftController::Buy(const Config::CardCollectionCardPackage& package) {
    if (!CardCollectionModel::TryCostStar(package.Cost)) {
        Replay(Child("Root/TextTip"));
        return;
    }
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GALLERY_STARCHEST_EXCHANGE,
                                            std::to_string(CardCollectionModel::GetTotalStarCount()),
                                            std::to_string(package.Id));
    CardCollectionModel::AddCardPackage(package.Id, 1, "StoreExchange");
    CardShows::Instance().TryOpenSingleCardPackage(package.Id);
    Refresh();
}

}
