#include "events/errands/wishing_walk/UIPopupStarJourneyController.h"

#include <string>
#include <utility>

#include "common/events/EventEnum.h"
#include "events/errands/ErrandEvents.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "events/errands/wishing_walk/StarJourneyShopItem.h"
#include "events/errands/wishing_walk/StarViews.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/guides/WindowLessons.h"
#include "events/kit/views/DropPanel.h"
#include "events/kit/views/EventNotice.h"
#include "framework/SceneFsm.h"
#include "game/merge/model/MergeEvent.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/scene/Layout.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/PinContent.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition StarJourneyShopEntrance{2103};

namespace {

constexpr const char *ShopButton = "Root/BuyStarButton", *ShopPanel = "Root/PurchaseOrder",
                     *PrizeTip = "Root/RewardGroup/Slider/IconItem1/Tip";

bool IsOnBoard() {
    return SceneFsm::Current() == StatusType::Game;
}

}

StarJourneyModel& UIPopupStarJourneyController::Walk() const {
    return Owner<StarJourneyModel>();
}

void UIPopupStarJourneyController::PrivateAwake() {
    BindClick("Root/MergeButton", [this] { GoToBoard(); });
    BindClick("Root/CollectButton", [this] { Collect(); });
    Node* shopButton = BindClick(ShopButton, [this] {
        showingShop.Cancel();  // whoever has closed it again does not want it back
        OpenShop();
    });
    GuideSubSystem::Instance().RegisterTarget(StarJourneyShopEntrance, shopButton, {.topLayers = {shopButton}});
    // Whoever has gone to buy gems comes back to the order that they were for.
    Child(ShopPanel).Require<DropPanel>()->Bind({.opener = shopButton, .close = {this, [this] {
                                                                                     if (IsInFront())
                                                                                         SetShopOpen(false);
                                                                                 }}});
    BindClick("Root/RewardGroup/Slider/IconItem1", [this] { Child(PrizeTip).SetActive(true); });
    BindClick("Root", [this] { Child(PrizeTip).SetActive(false); });
    EventEnum::STAR_JOURNEY_UPDATE_DISCOUNT.Listen({this, [this] {
                                                        Refresh();
                                                        // The last star was bought: the way leads through the gate.
                                                        Child("Root/CloseButton").SetActive(!CanCollect());
                                                        if (IsWayDone()) SetShopOpen(false);
                                                    }});
    // An order costs less with each of its things that comes to the board, and is not for sale when none is missing.
    MergeEvent::MERGE_BOARD_REFRESH.Listen({this, [this] { After(this, 0, [this] { Refresh(); }); }});
}

void UIPopupStarJourneyController::OnOpen() {
    constexpr double pause = 2;
    const bool hasShop = IsOnBoard() && !IsFarewell();
    Child(PrizeTip).SetActive(false);
    Child(ShopButton).SetActive(hasShop);
    // The stars of the next stage, of which the farewell knows, are not those that have opened the gate.
    for (const char* part :
         {"Root/TimeGroup", "Root/CloseButton", "Root/RewardGroup/Slider/Count", "Root/RewardGroup/Slider/SliderText"})
        Child(part).SetActive(!IsFarewell());
    if (!hasShop)  // alone, the other button stands in the middle
        for (const char* button : {"Root/MergeButton", "Root/CollectButton"})
            Child(button).SetAnchoredPosition({0, Child(button).AnchoredPosition().y});
    SetShopOpen(false);
    showingShop.Cancel();
    if (IsFarewell()) return;
    showingShop = TeachAfter(*this, pause, [this] {
        if (IsWayDone()) return;
        const bool hasButton = Child(ShopButton).IsActive();
        if (!hasButton || !GuideSubSystem::Instance().Trigger(StarJourneyShopEntrance)) OpenShop();
    });
}

void UIPopupStarJourneyController::OnTimeUp() {
    if (!IsFarewell()) AnimCloseWindow();
}

bool UIPopupStarJourneyController::CanCollect() const {
    return IsFarewell() || (IsOnBoard() && Walk().CanShowGetReward());
}

// No order carries more stars, so an empty shop would only hide the open gate.
bool UIPopupStarJourneyController::IsWayDone() const {
    return CanCollect() && !Walk().IsInCurrentTask();
}

void UIPopupStarJourneyController::Refresh() {
    Progress progress = Walk().GetCurrentProgress();
    if (IsFarewell()) progress.have = progress.need;
    Child<Image>("Root/RewardGroup/Slider/Fill")
        .SetFillAmount(static_cast<float>(progress.have) / static_cast<float>(progress.need));
    Child<Text>("Root/RewardGroup/Slider/SliderText").SetText(progress.Text());
    Child("Root/CollectButton").SetActive(CanCollect());
    Child("Root/MergeButton").SetActive(!CanCollect());
    const bool isShopOpen = Child(ShopPanel).IsActiveSelf();
    Child("Root/BGGroup").SetActive(!isShopOpen);
    const bool isGateOpen = IsFarewell() || Walk().CanShowGetReward();
    Child<Text>("Root/BGGroup/Text").SetText(Localized(isGateOpen ? "wishing_walk_open" : "wishing_walk_hint"));
    if (isShopOpen) TryRefreshShop();
}

// --- Leaving

void UIPopupStarJourneyController::Leave(Callback<> then) {
    AnimCloseWindow({&Walk(), [then = std::move(then)] {
                         then();
                         if (IsOnBoard()) EventGuides::Instance().CheckStarJourneyTask();
                     }});
}

bool UIPopupStarJourneyController::OnBack() {
    IsFarewell() ? Collect() : Leave();
    return true;
}

void UIPopupStarJourneyController::GoToBoard() {
    Leave(EventNotice::GoToBoard);
}

void UIPopupStarJourneyController::Collect() {
    if (IsFarewell())
        return AnimCloseWindow(Unowned([paid = args.paid] {
            CommonRewardManager::Instance().PopCommonReward(paid, Grant::AlreadyDone,
                                                            {Protocol::ITEM_CHANGE_REASON_STAR_JOURNEY_GET});
        }));
    Walk().UseStar(Child("Root/RewardGroup/Slider/IconItem1").Position());
    Leave();
}

// --- The shop

void UIPopupStarJourneyController::OpenShop() {
    if (!Child(ShopPanel).IsActiveSelf()) SetShopOpen(true);
}

void UIPopupStarJourneyController::SetShopOpen(bool isOpen) {
    Child(ShopPanel).SetActive(isOpen);
    Refresh();
}

void UIPopupStarJourneyController::TryRefreshShop() {
    Node* pattern = FindObj("Root/PurchaseOrder/OrderGroup/Scroll View/Viewport/Content/Item");
    if (!pattern) return;
    Node& list = *pattern->Parent();
    for (Node* card : list.Children()) card->SetActive(false);
    int shown = 0;
    for (const auto& [id, stars] : Walk().StarJourney().taskStarNumDic) {
        const OrderPtr order = BaseOrderManager::Instance().GetOrderItem(id);
        if (!order || Walk().StarJourney().buyOrderList.Contains(id) || Walk().GetGemBuyPrice(*order).gems < 1)
            continue;
        const std::string name = "Order" + std::to_string(shown++);
        Node* card = list.Find(name);
        if (!card) card = Node::Copy(*pattern, &list);
        card->SetName(name);
        card->SetActive(true);
        card->Require<StarJourneyShopItem>()->Init(order, stars);
    }
    const LayoutGroup::Rules rules = list.Require<LayoutGroup>()->GetRules();
    const float width = static_cast<float>(shown) * (pattern->Size().x + rules.spacing.x);
    constexpr float left = 0, middle = 0.5f;  // a few stand in the middle
    PinContent(list, Axis::X, width > list.Parent()->Size().x ? left : middle);
    Child("Root/PurchaseOrder/NoOrderHint").SetActive(shown == 0);
    const char* reason = Walk().IsInCurrentTask() ? "wishing_walk_hint" : "wishing_walk_none";
    Child<Text>("Root/PurchaseOrder/NoOrderHint/Text")
        .SetText(Localized(Walk().CanShowGetReward() ? "wishing_walk_open" : reason));
    Child("Root/PurchaseOrder/OrderGroup").SetActive(shown > 0);
}

// --- The star

void UIPopupStarJourneyAwardController::OnOpen() {
    constexpr float flight = 0.5f, showTime = 1;
    Node& star = Child("Root/Normal");
    Child("Root/Open").SetActive(false);
    if (const Node* start = MergeStarJourney::Find()) {
        FlyObjectManager::Instance().FlyObject(&star, start->Position(), star.Position(), {.time = flight});
        star.SetActive(false);
    }
    After(this, flight, [this, &star] {
        star.SetActive(true);
        Child("Root/Open").SetActive(true);
    });
    After(this, flight + showTime, [this] { AnimCloseWindow(); });
}

}
