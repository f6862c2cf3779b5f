#include "events/offers/mystery/UIPopupMysteryGiftPackController.h"

#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdSceneOperations.h"
#include "ads/rules/AdSubSystem.h"
#include "events/offers/mystery/MysteryGiftChoice.h"
#include "events/offers/mystery/MysteryGiftModel.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr const char* GiftGemButton = "Root/ButtonGroup/ButtonBuy";
constexpr const char* GiftVideoButton = "Root/ButtonGroup/PlayButton";

// The pop-up queue may still be busy with the window that the tap has closed.
void OfferAgain(int itemId) {
    auto open = [itemId] { UIManager::Open<UIPopupMysteryGiftPackController>({itemId}); };
    AutoPopUpUIQueue::Instance().PopCustomUI({&MysteryGiftModel::Instance(), open});
}

void ReportGift(Protocol::GameEventType event, const std::string& choices, const std::string& paidWith = "") {
    GameBIManager::Instance().SendGameEvent(event, choices, paidWith);
}

}

bool UIPopupMysteryGiftPackController::CanShowUI() {
    int itemId = MysteryGiftModel::Instance().TakeDueGift();
    if (itemId) UIManager::Open<UIPopupMysteryGiftPackController>({.itemId = itemId});
    return itemId != 0;
}

void UIPopupMysteryGiftPackController::OnOpen() {
    if (!args.itemId) args.itemId = MysteryGiftChoice::Choose();
    if (!args.itemId) return AnimCloseWindow();
    ShowPrize(Child("Root/ShowGroup/Item1"), {args.itemId, 1});
    Child<Text>("Root/ButtonGroup/ButtonBuy/Layout/Text")
        .SetText(Utils::FormatNumber(MysteryGiftModel::PriceOf(args.itemId)));
    BindClick(GiftGemButton, [this] { BuyWithGems(); });

    const bool hasVideo = AdSubSystem::Instance().CanPlayRV(ADConstDefine::Rv_TASK_BONUS);
    choices = !Child(GiftGemButton).IsActiveSelf() ? "rv" : hasVideo ? "dia&rv" : "diamond";
    BindVideoButton();
    UpdateDescription();
    Every(this, "Description", 1, 1, [this] { UpdateDescription(); });
    ReportGift(Protocol::GAME_EVENT_MISTERYGIFT_POP, choices);
}

// The video button comes and goes with the supply of videos.
void UIPopupMysteryGiftPackController::UpdateDescription() {
    const char* key = Child(GiftVideoButton).IsActiveSelf() ? "under_counter_host" : "UI_MisteryReward_NOADStext";
    Child<Text>("Root/ShowGroup/DescriptionText").SetText(Localized(key));
}

// The tap closes the window, so the end of the video must not depend on it. If the video fails or is broken off,
// the gift is offered again.
void UIPopupMysteryGiftPackController::BindVideoButton() {
    auto onVideoEnd = [itemId = args.itemId, offered = choices](bool watched) {
        if (!watched) return OfferAgain(itemId);
        ReportGift(Protocol::GAME_EVENT_MISTERYGIFT_GAIN, offered, "rv");
        MysteryGiftModel::GrantGift(itemId);
    };
    auto onPress = [this] {
        ReportGift(Protocol::GAME_EVENT_MISTERYGIFT_CLICK, choices, "rv");
        CloseNow();
    };
    UIAdRewardButton::Create(Child(GiftVideoButton), {.placement = ADConstDefine::Rv_TASK_BONUS,
                                                      .style = UIAdRewardButton::ButtonStyle::Hide,
                                                      .done = {&MysteryGiftModel::Instance(), onVideoEnd},
                                                      .pressed = {this, onPress}});
}

void UIPopupMysteryGiftPackController::BuyWithGems() {
    if (!IsWindowOpened()) return;
    const std::string offered = choices;
    const int itemId = args.itemId, price = MysteryGiftModel::PriceOf(itemId);
    if (UserData::Instance().CanAfford(UserData::Diamond, price)) {
        UserData::Instance().ConsumeRes(UserData::Diamond, price, {Protocol::ITEM_CHANGE_REASON_MYSTERY_GIFT_BUY});
        CloseNow();
        ReportGift(Protocol::GAME_EVENT_MISTERYGIFT_GAIN, offered, "diamond");
        MysteryGiftModel::GrantGift(itemId, "UI_reward_bought");
    } else {
        BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, "MysteryGift", std::to_string(price),
                                                          "MysteryGift");
    }
    ReportGift(Protocol::GAME_EVENT_MISTERYGIFT_CLICK, offered, "diamond");
}

void UIPopupMysteryGiftPackController::OnCloseClicked() {
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_MisteryReward_closetext"),
                                          .OKCallback = {this, &UIPopupMysteryGiftPackController::GiveUp},
                                          .OKButtonText = Localized("question_leave"),
                                          .HasCancelButton = true,
                                          .CancelButtonText = Localized("question_stay"),
                                          .IsNoGreen = true});
}

bool UIPopupMysteryGiftPackController::OnBack() {
    CloseNow();
    return true;
}

void UIPopupMysteryGiftPackController::GiveUp() {
    ReportGift(Protocol::GAME_EVENT_MISTERYGIFT_CLOSE, choices);
    CloseNow();
    AdSceneOperations::TryShowPassiveIn(AdLocalSkipScene::MysticalGift);
}

}
