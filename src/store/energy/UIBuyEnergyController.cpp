#include "store/energy/UIBuyEnergyController.h"

#include "game/economy/BuyResourceManager.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/ServerDay.h"
#include "sdk/storage/records/Progress.h"
#include "services/analytics/GameBIManager.h"
#include "store/energy/EnergyGiftPackageModel.h"
#include "store/energy/NewbieGiftOffer.h"
#include "store/model/ShopShorthands.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopCounter.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr auto GemOffer = "Root/ContentGroup/FG", RefillButton = "Root/ContentGroup/FG/BuyButton",
               VideoOffer = "Root/ContentGroup/FG1", EnergyVideoButton = "Root/ContentGroup/FG1/WatchButton";
constexpr std::string_view energyVideo = ADConstDefine::RV_GET_ENERGY;

const Ad::EnergyShop* FindRefill() {
    constexpr int refillType = 4;
    for (const Ad::EnergyShop* row : AdConfigHandle::Instance().GetEnergyShops())
        if (row->Type == refillType && row->Price.size() >= 2) return row;
    Log::Warning("the player's segment has no energy refill");
    return nullptr;
}

}

void UIBuyEnergyController::PrivateAwake() {
    BindClick(RefillButton, [this] { Buy(); });
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::FreeEnergy, &Child(RefillButton),
                                              {.topLayers = {&Child(RefillButton)}});
    InitVideoOffer();
}

void UIBuyEnergyController::OnOpen() {
    if (Child(VideoOffer).IsActiveSelf()) ShopAdHooks::Get().OnOfferOpened();
    dailyShop = FindRefill();
    Child(GemOffer).SetActive(dailyShop != nullptr);
    if (!dailyShop) return;
    Child(GemOffer).Child<Text>("NumText").SetText(Format("+{0:N0}", dailyShop->ItemCount));
    ShowPrice(PriceOfToday());
    // The player may put the phone aside here and come back on another day.
    Every(this, "Price", 1, 1, [this] {
        if (price > 0 && !IsClosing()) ShowPrice(PriceOfToday());
    });

    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (EnergyModel::Instance().EnergyNumber() <= 0 && !guide.isFinished(GuideTriggerPosition::FreeEnergy))
        guide.Trigger(GuideTriggerPosition::AddEnergy, "0");
    // The plus button finishes its own step only after it has opened this window.
    After(this, 0, [this] { OfferFreeRefill(); });
}

// ---- For gems

int UIBuyEnergyController::PriceOfToday() const {
    return dailyShop->Price[1] + StoreModel::Instance().GetStorageItem(dailyShop->Id).priceAdd;
}

void UIBuyEnergyController::ShowPrice(int gems) {
    price = gems;
    ShopCounter::ShowGemPrice(Child(RefillButton), gems);
}

// Whom the lesson has sent here was promised it, though a little energy may have come back meanwhile.
void UIBuyEnergyController::OfferFreeRefill() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const int energy = guide.isFinished(GuideTriggerPosition::AddEnergy) ? 0 : EnergyModel::Instance().EnergyNumber();
    if (guide.Trigger(GuideTriggerPosition::FreeEnergy, std::to_string(energy)) ||
        guide.IsTargetTypeGuide(GuideTargetType::FreeEnergy))
        ShowPrice(0);
}

void UIBuyEnergyController::Buy() {
    if (IsClosing()) return;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.FinishCurrent(GuideTargetType::FreeEnergy);
    if (price == 0) guide.SaveStorage(GuideTriggerPosition::FreeEnergy, "0");  // another lesson may have replaced it
    if (!UserData::Instance().CanAfford(UserData::Diamond, price)) {
        BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, "", "", "diamond_lack_energy");
        return;
    }

    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LACK_ENERGY_GEM);
    const UserData::Reason reason = Protocol::ITEM_CHANGE_REASON_SHOP_BUY_ENERGY;
    UserData::Instance().ConsumeRes(UserData::Diamond, price, reason);
    EnergyModel::Instance().AddEnergy(dailyShop->ItemCount, reason);
    if (price > 0) StoreModel::Instance().AddItemCount(dailyShop->Id, dailyShop->Price_idex);
    ShopCounter::Fly({UserData::Energy, dailyShop->ItemCount}, Child(GemOffer).Position());
    ShopAdHooks::Get().OnOfferTaken();
    SaveConsumeDiamond(price);
    OnCloseClick(Outcome::Taken);
}

void UIBuyEnergyController::SaveConsumeDiamond(int gems) {
    constexpr size_t daysKept = 7;
    auto& times = SavedHome().diamondConsume->recordTime;
    auto& prices = SavedHome().diamondConsume->consumeDiamondNum;
    if (!times.IsEmpty() && ServerDay::IsToday(times[times.Count() - 1])) {
        size_t today = times.Count() - 1;
        if (today < prices.Count() && gems > prices[today]) prices.Set(today, gems);
        return;
    }
    if (times.Count() >= daysKept) {
        times.RemoveAt(0);
        prices.RemoveAt(0);
    }
    times.Add(Shop::ServerMs());
    prices.Add(gems);
}

// ---- For a video. The advertising grants the energy itself.

void UIBuyEnergyController::InitVideoOffer() {
    RewardedVideos& videos = RewardedVideos::Get();
    bool isOffered = !AdConfigHandle::Instance().GetBonus(energyVideo).empty() && videos.CanPlayRV(energyVideo);
    Child(VideoOffer).SetActive(isOffered);
    if (!isOffered) return;

    Node& button = Child(EnergyVideoButton);
    ShopCounter::ShowVideoBonus(Child(VideoOffer).Child<Text>("NumText"), energyVideo);
    button.Child<Text>("Text").SetText(videos.GetRvText(energyVideo));
    bool isInterstitial = videos.CanUseActiveIn(energyVideo);
    button.Child("Tip").SetActive(isInterstitial);
    if (isInterstitial)
        BindClick(EnergyVideoButton, [this] { PlayInterstitial(); });
    else
        videos.MakeButton(button, {.placement = energyVideo,
                                   .style = RewardedVideos::ButtonStyle::Disable,
                                   .done = [](bool watched) { AfterVideo(watched); },
                                   .pressed = {this, [this] { isLastVideo = IsLastVideo(); }},
                                   .paysBonus = true});
}

bool UIBuyEnergyController::IsLastVideo() {
    return RewardedVideos::Get().GetViewsLeft(energyVideo) <= 1;
}

// The last video closes the window, but only once it has been seen: an ad may fail to appear.
void UIBuyEnergyController::AfterVideo(bool watched) {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LACK_ENERGY_RV);
    auto* window = UIManager::Opened<UIBuyEnergyController>();
    if (!window) return;
    window->Child(EnergyVideoButton).Child<Text>("Text").SetText(RewardedVideos::Get().GetRvText(energyVideo));
    if (!watched || !window->isLastVideo) return;
    ShopAdHooks::Get().OnOfferTaken();
    window->OnCloseClick(Outcome::Taken);
}

void UIBuyEnergyController::PlayInterstitial() {
    RewardedVideos::Get().PlayActiveIn(energyVideo, RewardedVideos::Payer::Placement, {this, [this](bool shown) {
                                                                                           if (!shown) return;
                                                                                           isLastVideo = IsLastVideo();
                                                                                           AfterVideo(true);
                                                                                       }});
}

// ---- Closing

void UIBuyEnergyController::OnCloseClicked() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LACK_ENERGY_CLOSE);
    OnCloseClick(Outcome::Declined);
}

void UIBuyEnergyController::ClickUIMask() {
    if (canClickMask && !GuideSubSystem::Instance().IsTargetTypeGuide(GuideTargetType::FreeEnergy))
        OnCloseClick(Outcome::Declined);
}

void UIBuyEnergyController::OnCloseClick(Outcome outcome) {
    // An offer that follows reports the close in this window's place.
    AnimCloseWindow({&EnergyGiftPackageModel::Instance(), [outcome] {
                         if (outcome == Outcome::Declined && (EnergyGiftPackageModel::Instance().CanShow() ||
                                                              NewbieGiftOffer::Get().CanShowUI("BuyEnergy")))
                             return;
                         ShopAdHooks::Get().OnOfferClosed(ShopAdHooks::VideoOffer::BuyEnergy);
                     }});
}

}
