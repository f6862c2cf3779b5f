#include "store/balloon/UIPopupLuckyBalloonController.h"

#include <utility>

#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdSceneOperations.h"
#include "ads/rules/AdSubSystem.h"
#include "ads/rules/ConsumeExtendManager.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/UserData.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/rewards/RewardRow.h"
#include "game/widgets/PriceButton.h"
#include "liveops/groups/AdOfferTables.h"
#include "platform/animation/Animator.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Ads.h"
#include "services/analytics/GameBIManager.h"
#include "store/balloon/MergeMainBalloon.h"
#include "store/balloon/MergeMainBalloonRv.h"
#include "store/model/StoreModel.h"

namespace Game {

namespace {

constexpr const char* PlayButton = "Root/ButtonGroup/PlayButton";
constexpr const char* LoadingButton = "Root/ButtonGroup/ADSLoadingButton";
constexpr const char* GemButton = "Root/ButtonGroup/ButtonBuy";
constexpr const char* PackButton = "Root/ButtonGroup/ButtonBuyNew";

void ReportScene(AdLocalOperate operate) {
    AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, operate,
                                                      AdLocalSkipScene::LuckBalloon);
}

void ResetBalloon() {
    if (auto* balloon = MergeMainBalloon::Instance()) balloon->Reset();
}

}

void UIPopupLuckyBalloonController::OnOpen() {
    Child<RewardRow>("Root/MidGroup/RewardGroup/Rewards").Show(args.offer.rewards);
    if (args.offer.pack) return InitWithPay();
    ReportScene(AdLocalOperate::Open);
    InitWithRv();
}

void UIPopupLuckyBalloonController::Report(Protocol::GameEventType event, const std::string& paidWith) const {
    GameBIManager::Instance().SendGameEvent(event, source, paidWith);
}

// ---- A pack for money

void UIPopupLuckyBalloonController::InitWithPay() {
    const Ad::BalloonPack* pack = args.offer.pack;
    for (const char* button : {PlayButton, LoadingButton, GemButton}) Child(button).SetActive(false);
    Child(PackButton).SetActive(true);
    Child<PriceButton>(PackButton).SetText(StoreModel::Instance().GetPrice(pack->ShopItem));
    source = std::to_string(pack->Id);
    Report(Protocol::GAME_EVENT_BALLOON_POP);
    BindClick(PackButton, [this, pack] {
        if (wasUsed) return;
        LuckyBalloonModel::Instance().Purchase(*pack);
        Report(Protocol::GAME_EVENT_BALLOON_CLICK, source);
    });
}

void UIPopupLuckyBalloonController::PurchaseSuccess(int packId) {
    if (auto* balloon = MergeMainBalloon::Instance(); balloon && balloon->Carries(packId)) balloon->Reset();
    auto* window = UIManager::Opened<UIPopupLuckyBalloonController>();
    if (!window || !window->args.offer.IsPack(packId)) return;
    window->wasUsed = true;
    window->AnimCloseWindow();
}

// ---- Items for videos or gems

void UIPopupLuckyBalloonController::InitWithRv() {
    Child(PackButton).SetActive(false);
    BindVideoButton();
    const bool canPlayVideo = AdSubSystem::Instance().CanPlayRV(ADConstDefine::RV_BALLOON);
    const bool hasGemButton = BindGemButton(canPlayVideo);
    source = !hasGemButton ? "rv" : canPlayVideo ? "dia&rv" : "diamond";
    Report(Protocol::GAME_EVENT_BALLOON_POP);
    RefreshRvTag();
}

void UIPopupLuckyBalloonController::BindVideoButton() {
    auto showLoading = [this] {
        Child(LoadingButton).SetActive(!AdSubSystem::Instance().CanPlayRV(ADConstDefine::RV_BALLOON));
        return true;
    };
    Child(LoadingButton).SetActive(false);
    BindClick(LoadingButton, &AdSubSystem::TellNoVideo);
    UIAdRewardButton::CreateWithStandIn(
        Child(PlayButton),
        {.placement = ADConstDefine::RV_BALLOON,
         .done = {this, &UIPopupLuckyBalloonController::OnVideoEnd},
         .check = {this, showLoading},
         .pressed = {this, [this] { Report(Protocol::GAME_EVENT_BALLOON_CLICK, "rv"); }}},
        AdSceneOperations::CanUseActiveIn(ADConstDefine::RV_BALLOON));
}

// Returns whether the button is shown. A player who can watch a video is not shown a price that is too high.
bool UIPopupLuckyBalloonController::BindGemButton(bool canPlayVideo) {
    const Ad::ConsumeExtend* price = LuckyBalloonModel::GemAlternative();
    if (!price || !ConsumeExtendManager::CanShowConsumeExtend(price->Id) ||
        (canPlayVideo && !UserData::Instance().CanAfford(price->ConsumeType, price->ConsumeValue))) {
        Child(GemButton).SetActive(false);
        return false;
    }
    Child<PriceButton>(GemButton).SetPrice({price->ConsumeType, price->ConsumeValue});
    BindClick(GemButton, [this, price] { BuyWithGems(*price); });
    return Child(GemButton).IsActiveSelf();
}

void UIPopupLuckyBalloonController::RefreshRvTag() {
    const int needed = args.offer.VideosNeeded();
    for (const char* button : {PlayButton, LoadingButton}) {
        Node& tag = Child(button).Child("Tag");
        tag.SetActive(needed > 1);
        tag.Child<Text>("Text").SetText(
            Format("{0:N0}/{1:N0}", LuckyBalloonModel::Storage().watchRvCount.Get(), needed));
    }
}

void UIPopupLuckyBalloonController::OnVideoEnd(bool watched) {
    if (!watched) return;
    ReportScene(AdLocalOperate::Operate);
    wasUsed = true;
    const bool isComplete = LuckyBalloonModel::AddWatchRvCount(args.offer);
    InitWithRv();
    if (!isComplete) {
        if (auto* countdown = MergeMainBalloonRv::Instance()) countdown->RefreshTime();  // the window may fly there
        return ResetBalloon();
    }
    Report(Protocol::GAME_EVENT_BALLOON_GAIN, "rv");
    CloseNow();
}

void UIPopupLuckyBalloonController::BuyWithGems(const Ad::ConsumeExtend& price) {
    Report(Protocol::GAME_EVENT_BALLOON_CLICK, "diamond");
    if (price.ConsumeType != UserData::Diamond) return;
    if (!LuckyBalloonModel::BuyWithGems(args.offer, price)) {
        BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, "LuckBalloon",
                                                          std::to_string(price.ConsumeValue), "LuckBalloon");
        return;
    }
    ReportScene(AdLocalOperate::Operate);
    wasUsed = true;
    Report(Protocol::GAME_EVENT_BALLOON_GAIN, "diamond");
    CloseNow();
}

// ---- Closing

void UIPopupLuckyBalloonController::OnCloseClicked() {
    if (std::exchange(isLeaving, true)) return;
    Report(Protocol::GAME_EVENT_BALLOON_CLOSE);
    MergeMainBalloonRv* countdown = MergeMainBalloonRv::Instance();
    if (countdown && LuckyBalloonModel::UnfinishedTimeLeft() > 0) return FlyIntoCountdown(countdown->GetNode());
    AnimCloseWindow();
}

void UIPopupLuckyBalloonController::FlyIntoCountdown(Node& countdown) {
    constexpr float seconds = 0.2f;
    const Vec3 landing = BaseOrderController::Instance()->ScrollBackTo(countdown);
    if (auto* animator = GetNode().Get<Animator>()) animator->SetEnabled(false);
    Node& root = Child("Root");
    // The backdrop vanishes at once, but still keeps a quick second press off the board.
    GetNode().Require<CanvasGroup>()->SetInteractable(false);
    for (Node* child : GetNode().Children())
        if (child != &root) child->Require<CanvasGroup>()->SetAlpha(0);
    Tween::Move(root, landing, seconds);
    Tween::Scale(root, 0, seconds).OnEnd({this, [this] { CloseNow(); }});
}

// Every way of closing ends here, so the balloon never hangs in the air.
void UIPopupLuckyBalloonController::OnCloseWindow(bool) {
    std::exchange(args.callBack, {})(wasUsed);
    ReportScene(AdLocalOperate::Close);
}

}
