#include "store/videos/UIDailyRVItemController.h"

#include "ads/rules/AdSubSystem.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "game/rewards/RewardRow.h"
#include "liveops/groups/AdOfferTables.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "services/view/PlayAnimation.h"
#include "store/model/StoreModel.h"
#include "store/videos/UIDailyRVController.h"
#include "store/window/ShopCounter.h"

namespace Game {

namespace {

constexpr auto RowCard = "UIBgNormal", RowBackground = "UIBgNormal/BGGroup", ActionButton = "UIBgNormal/ReplayButton",
               ButtonBody = "UIBgNormal/ReplayButton/ReplayButtonAnim", WaitingButton = "UIBgNormal/ReplayGreyButton",
               RowLock = "UIBgNormal/ReplayButton/ReplayButtonAnim/LockIcon";
constexpr const char* ButtonFace[] = {"BG", "Label"};
constexpr int rowsAfterCurrent = 2;
constexpr float lockedAlpha = 0.65f;

}

void UIDailyRVItemController::OnCreate() {
    Child<Button>(ActionButton).clicked.Add({this, &UIDailyRVItemController::OnBtnAd});
    ShopCounter::OnTap(Child(WaitingButton), &AdSubSystem::TellNoVideo);
    // A video may finish loading, or its pause may end, while the window is open.
    Every(this, "RefreshVideoButton", 1, 1, [this] { RefreshVideoButton(); });
}

void UIDailyRVItemController::Init(const DailyRVModel::Item& item, int position) {
    data = &item;
    index = position;
    InitReward();
    RefreshState();
}

void UIDailyRVItemController::InitReward() {
    constexpr int itemWithInfo = 2;  // the item table's type
    constexpr float aloneScale = 1.12f;
    const ResList rewards = DailyRVModel::RewardsOf(*data);
    auto& row = Child<RewardRow>("UIBgNormal/Rewards");
    row.Show(rewards);
    for (size_t i = 0; i < rewards.size(); ++i) {
        Node& cell = row.Slot(i);
        int id = rewards[i].id;
        const auto* item = UserData::IsResource(id) ? nullptr : Config::GameConfigManager::GetItemConfig(id);
        cell.Child<Text>("Count").SetText(AmountText(rewards[i]));
        cell.Child("Icon").SetLocalScale(rewards.size() == 1 ? aloneScale : 1);
        cell.Child("TipsBtn").SetActive(item && item->type == itemWithInfo);
        ShopCounter::OnTap(cell.Child("TipsBtn"), {this, [id] { ShopCounter::OpenItemInfo(id); }});
    }
}

void UIDailyRVItemController::RefreshState() {
    int place = index - DailyRVModel::Instance().CurRvShopElementIdx();
    isCurrent = place == 0;
    Child<Animator>(RowBackground).Play(isCurrent ? "NormalBG2" : place == 1 ? "NormalBG1" : "NormalBG3");
    Child<Animator>(RowCard).Play(place < 0 || place > rowsAfterCurrent ? "hide" : "idle");
    Child(RowLock).SetActive(!isCurrent);
    for (const char* part : ButtonFace)
        Child(ButtonBody).Child(part).Require<CanvasGroup>()->SetAlpha(isCurrent ? 1 : lockedAlpha);
    FillButton();
    RefreshVideoButton();
}

void UIDailyRVItemController::FillButton() {
    const Node& body = Child(ButtonBody);
    int type = data->ConsumeType, amount = data->ConsumeAmount;
    bool isVideo = type == DailyRVModel::Video, isCurrency = type == DailyRVModel::Gems || type == DailyRVModel::Coins;
    body.Child<Image>("BG").SetSprite(
        Assets::FindSprite("CoomonAtlas", isVideo ? "CommonBtnOrange" : "CommonBtnGreen"));
    body.Child("Label/Icon").SetActive(isVideo);
    body.Child("Label/TextBlue").SetActive(isVideo);
    body.Child("Label/TextGreen").SetActive(!isVideo);
    body.Child("Label/ItemIcon").SetActive(isCurrency);

    Text& price = body.Child<Text>("Label/TextGreen");
    if (isCurrency) {
        body.Child<Image>("Label/ItemIcon/Image")
            .SetSprite(UserData::GetResourceIcon(type == DailyRVModel::Gems ? UserData::Diamond : UserData::Coin));
        price.SetText(Utils::FormatNumber(amount));
    } else
        price.SetText(type == DailyRVModel::Purchase ? StoreModel::Instance().GetPrice(amount)
                                                     : Localized("button_free"));
}

void UIDailyRVItemController::RefreshVideoButton() {
    if (!data) return;
    RewardedVideos& videos = RewardedVideos::Get();
    bool isVideo = data->ConsumeType == DailyRVModel::Video;
    bool isInterstitial = isVideo && videos.CanUseActiveIn(ADConstDefine::RV_TV_REWARD);
    bool needsVideo = isCurrent && isVideo && !isInterstitial;
    bool isWaiting = needsVideo && !videos.CanPlayRV(ADConstDefine::RV_TV_REWARD);
    Child(ButtonBody).Child("Tip").SetActive(isInterstitial);
    Child(ButtonBody).SetActive(!isWaiting);
    Child(WaitingButton).SetActive(isWaiting);

    if (std::exchange(isMonitored, needsVideo) == needsVideo) return;
    if (needsVideo)
        videos.BindMonitor(Child(ActionButton), ADConstDefine::RV_TV_REWARD);
    else
        videos.RemoveButton(Child(ActionButton));
}

void UIDailyRVItemController::OnBtnAd() {
    if (auto* window = GetNode().GetInParents<UIDailyRVController>()) window->OnRVAdClicked(index);
}

void UIDailyRVItemController::ToDone() {
    isCurrent = false;
    Child<Animator>(RowCard).Play("disappear");
}

void UIDailyRVItemController::ToUnLock(int step) {
    if (step == 1) {
        Child<Animator>(RowBackground).Play("BG2");
        for (const char* part : ButtonFace) Tween::Fade(Child(ButtonBody).Child(part), 1, 0.3f);
        XUtility::PlayAnimation(&Child<Animator>(RowLock), "disappear",
                                {this, [this] { Child(RowLock).SetActive(false); }});
    } else if (step == 2)
        Child<Animator>(RowBackground).Play("BG1");
    else
        Child<Animator>(RowCard).Play("appear");
}

}
