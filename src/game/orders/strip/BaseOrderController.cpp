#include "game/orders/strip/BaseOrderController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/OrderStripWidgets.h"
#include "game/rewards/tips/RewardTopTipController.h"
#include "platform/scene/Layout.h"
#include "platform/views/Views.h"
#include "platform/widgets/ScrollView.h"
#include "sdk/storage/records/Order.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

Ref<BaseOrderController> stripInstance;

// Cards stand in the order of this number. Among event orders the highest type comes first.
int RankOf(const BaseOrderArea* card) {
    if (IsEventOrder(*card->Order())) return -card->Order()->type;
    return card->IsComplteTask() ? 0 : card->IsComplteSubTask() ? 1 : 2;
}

template <class Test>
BaseOrderArea* FirstCard(const BaseOrderController::Cards& cards, Test test) {
    auto found = std::ranges::find_if(cards, test);
    return found == cards.end() ? nullptr : *found;
}

// The board draws its ticks again, and the merge screen its badge.
void AnnounceStripChanged() {
    EventEnum::ORDER_REFRESH.Post(MergeBoardEnum::Main);
}

void CloseSurpriseBoxTip(Vec2 position) {
    auto* tip = position.x != 0 ? UIManager::Opened<UISurpriseBoxRewardTipController>() : nullptr;
    if (tip) tip->CloseTipWindows();
}

}

struct BaseOrderController::Change {
    int newItem = BaseOrderArea::AnyItem, oldItem = BaseOrderArea::AnyItem;
    bool touchesAll = true;
    bool scrolls = false;  // to a card that it makes ready
    BaseOrderArea::Recount recount = BaseOrderArea::Recount::AfterChange;
};

BaseOrderController* BaseOrderController::Instance() {
    return stripInstance.Get();
}

// ---- Coming and going

void BaseOrderController::OnCreate() {
    stripInstance = this;
    Use();
    content = &Child("Viewport/Content");
    scrollView = &Child<ScrollView>("");
    scrollView->moved.Add([](Vec2 position) { CloseSurpriseBoxTip(position); });
    widgets = GetNode().Attach<OrderStripWidgets>();

    // A hidden strip ignores all of these. It builds its cards anew when it is shown.
    MergeEvent::MERGE_BOARD_REFRESH.Listen({this, &BaseOrderController::MergeBoardRefresh});
    // The bag does not say which item came or went.
    MergeEvent::MERGE_BAG_REFRESH.Listen({this, &BaseOrderController::RecountAll});
    EventEnum::DEBUG_ORDER_REFRESH.Listen({this, &BaseOrderController::RecountAll});
    EventEnum::DEBUG_ORDER_REFRESH.Listen({this, &BaseOrderController::RefreshDebugModule});
    EventEnum::ORDER_REMOVE_REFRESH.Listen({this, &BaseOrderController::OrderRemoveRefresh});
    EventEnum::TRY_CREATE_ORDER_REFRESH.Listen({this, &BaseOrderController::TryCreateOrderRefresh});
    EventEnum::GuideFinish.Listen({this, &BaseOrderController::ScrollToOrder});  // a lesson may have scrolled away
}

void BaseOrderController::OnStart() {
    hasStarted = true;
    InitOrderArea();
}

void BaseOrderController::OnShow() {
    if (hasStarted) InitOrderArea();
}

// A delivery that is still flying ends with its card's routine. Its order is served and paid already.
void BaseOrderController::OnHide() {
    scrolling.Kill();
}

void BaseOrderController::InitOrderArea() {
    for (BaseOrderArea* card : allCards) Recycle(*card);
    widgets->RefreshComingSoonState();
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders().Copy())
        if (BaseOrderManager::CanCreateOrderUI(TypeOfOrder(*order)))
            if (BaseOrderArea* card = InitOrderItem(order)) card->CanTouchComplete = true;
    RefreshOrderItemsSibling();
    if (!orderAreas.empty()) orderAreas.front()->CheckTaskGuide();
    GuideTipsLogic();
    AnnounceStripChanged();
    ScrollToOrder();
}

BaseOrderArea* BaseOrderController::InitOrderItem(const OrderPtr& order) {
    // An announcement waits a frame, and its order may have gone meanwhile.
    if (!order || HaveOrder(order->id) || !BaseOrderManager::CurrentOrders().Contains(order)) return nullptr;
    if (freeCards.empty()) {
        Node* node = Views::Create(BaseOrderArea::View, content.Get());
        if (!node) return nullptr;
        if (!node->Find("Root")) {  // a damaged download
            node->Destroy();
            return nullptr;
        }
        freeCards.push_back(allCards.emplace_back(node->Attach<BaseOrderArea>()));
    }
    BaseOrderArea* card = freeCards.back();
    freeCards.pop_back();
    card->GetNode().SetActive(true);
    card->Init(order);
    orderAreas.push_back(card);
    return card;
}

void BaseOrderController::Recycle(BaseOrderArea& card) {
    card.Complete();
    card.GetNode().SetActive(false);
    card.GetNode().SetName("Unused");
    std::erase(orderAreas, &card);
    if (std::ranges::count(freeCards, &card) == 0) freeCards.push_back(&card);
}

// ---- Cards

BaseOrderArea* BaseOrderController::GetTaskItem(std::string_view orderId) const {
    return FirstCard(orderAreas, [orderId](auto* card) { return card->OrderOnlyId() == orderId; });
}

OrderCardView* BaseOrderController::FindCard(std::string_view orderId) const {
    return GetTaskItem(orderId);
}

bool BaseOrderController::IsDelivering() const {
    return IsShown() && FirstCard(orderAreas, [](auto* card) { return card->IsDelivering(); });
}

BaseOrderArea* BaseOrderController::GetTaskItemBySlot(SlotType slot) const {
    return FirstCard(orderAreas, [slot](auto* card) { return SlotOf(*card->Order()) == slot; });
}

BaseOrderArea* BaseOrderController::GetTaskItemByType(OrderType type) const {
    return FirstCard(orderAreas, [type](auto* card) { return TypeOfOrder(*card->Order()) == type; });
}

BaseOrderArea* BaseOrderController::GetOrderAreaByIndex(int position) const {
    return position >= 0 && position < std::ssize(orderAreas) ? orderAreas[static_cast<size_t>(position)] : nullptr;
}

Node* BaseOrderController::GetFirstOrderGuide() const {
    return orderAreas.empty() ? nullptr : &orderAreas.front()->GuideObj();
}

bool BaseOrderController::FirstOrderIsComplete() const {
    return !orderAreas.empty() && orderAreas.front()->IsComplteTask();
}

int BaseOrderController::GetFirstOrderNeedItemId() const {
    return orderAreas.empty() ? -1 : orderAreas.front()->GetFirstNeedItemId();
}

BaseOrderController::Cards BaseOrderController::GetNotCompletedOrders() const {
    Cards waiting = orderAreas;
    std::erase_if(waiting, [](auto* card) { return card->IsComplteTask(); });
    return waiting.empty() ? orderAreas : waiting;
}

BaseOrderController::Cards BaseOrderController::GetCardsWithBadge(OrderBadgeKind kind) const {
    Cards found = orderAreas;
    std::erase_if(found, [kind](auto* card) { return !card->ShowsBadge(kind); });
    return found;
}

BaseOrderArea* BaseOrderController::FirstCardWithBadge(OrderBadgeKind kind) const {
    return FirstCard(orderAreas, [kind](auto* card) { return card->ShowsBadge(kind); });
}

BaseOrderArea* BaseOrderController::GetStarJourneyIndex() const {
    return FirstCardWithBadge(OrderBadgeKind::StarJourney);
}

BaseOrderArea* BaseOrderController::GetFrenzyCardIndex() const {
    return FirstCardWithBadge(OrderBadgeKind::FrenzyCard);
}

std::vector<Vec3> BaseOrderController::GetSurpriseBoxPosition() const {
    std::vector<Vec3> positions;
    for (const BaseOrderArea* card : GetCardsWithBadge(OrderBadgeKind::SurpriseBox))
        positions.push_back(card->BadgePosition(OrderBadgeKind::SurpriseBox));
    return positions;
}

void BaseOrderController::RefreshDebugModule() {
    for (BaseOrderArea* card : orderAreas) card->RefreshDebugModule();
}

// ---- Counting and sorting

void BaseOrderController::MergeBoardRefresh(const CellChange& cell) {
    Recount({.newItem = cell.itemId,
             .oldItem = cell.oldItemId,
             .touchesAll = cell.source == RefreshItemSource::remove,
             .scrolls = cell.source != RefreshItemSource::remove && cell.source != RefreshItemSource::notDeal});
}

void BaseOrderController::RecountAll() {
    Recount({.recount = BaseOrderArea::Recount::Initial});
}

void BaseOrderController::Recount(const Change& change) {
    if (!IsLive()) return;
    bool hasChanged = false, hasNewReadyCard = false;
    for (BaseOrderArea* card : orderAreas) {
        if (!change.touchesAll && !card->ContainsNeedId(change.newItem) && !card->ContainsNeedId(change.oldItem))
            continue;
        bool wasReady = card->IsComplteTask(), wasBegun = card->IsComplteSubTask();
        card->RefreshView(BaseOrderArea::AnyItem, change.recount);
        hasChanged = hasChanged || card->IsComplteTask() != wasReady || card->IsComplteSubTask() != wasBegun;
        hasNewReadyCard = hasNewReadyCard || (card->IsComplteTask() && !wasReady);
    }
    if (!hasChanged) return;
    RefreshOrderItemsSibling();
    GuideTipsLogic();
    if (auto* screen = MergeMainController::Get(); screen && screen->Board()) screen->Board()->RefreshBaseOrder();
    if (change.scrolls && hasNewReadyCard) Start(this, FinishOrderLocation());
}

// The cards keep their order during a delivery, so that the next one is where the finger expects it.
void BaseOrderController::RefreshOrderItemsSibling() {
    if (!IsDelivering()) std::ranges::stable_sort(orderAreas, {}, RankOf);
    UpdateSibling();
}

void BaseOrderController::UpdateSibling() {
    int position = widgets->PlaceFirst();
    for (int i = 0; i < std::ssize(orderAreas); ++i) {
        BaseOrderArea& card = *orderAreas[static_cast<size_t>(i)];
        card.SiblingIndex = i;
        card.GetNode().SetName("Order" + std::to_string(i));  // play scripts find cards by position
        card.GetNode().SetSibling(position++);
    }
    RebuildNow(*content);
    widgets->FollowLayout();
    laidOutWidth = WidthOfShownChildren();
    for (BaseOrderArea* card : orderAreas) card->SlideIntoPlace();
}

float BaseOrderController::WidthOfShownChildren() const {
    float width = 0;
    for (const Node* child : content->Children())
        if (child->IsActiveSelf()) width += child->Size().x;
    return width;
}

// The reward queue and other widgets show and hide themselves. The cards slide aside for them.
void BaseOrderController::OnLate() {
    if (WidthOfShownChildren() != laidOutWidth) UpdateSibling();
}

// For a few orders after the tutorial a hand still points at the button.
void BaseOrderController::GuideTipsLogic() {
    constexpr int firstHinted = 5, lastHinted = 9;
    int served = BaseOrderManager::FinishOrderCount();
    if (served < firstHinted || served > lastHinted) return;
    for (BaseOrderArea* card : orderAreas)
        card->SetArrowActive(card == orderAreas.front() && card->IsComplteTask() &&
                             BaseOrderManager::CurrentOrders().Contains(card->Order()));
}

// ---- Cards that come and leave

void BaseOrderController::TryCreateOrderRefresh(const Value::List& list) {
    if (!IsLive()) return;
    OrderList orders;
    for (const Value& order : list) orders.push_back(order.As<OrderPtr>());
    RefreshOrder(orders);
}

void BaseOrderController::RefreshOrder(const OrderList& orders) {
    for (const OrderPtr& order : orders)
        if (BaseOrderArea* card = InitOrderItem(order)) Start(card, Appear(card));
    widgets->RefreshComingSoonState();
    RefreshOrderItemsSibling();
}

Routine BaseOrderController::Appear(BaseOrderArea* card) {
    card->PlayCompleteEf(false);
    float length = card->Play("Appear");
    co_await Seconds(length);
    if (!HaveOrder(card->OrderOnlyId())) co_return;  // it is leaving already
    if (card->IsComplteTask()) card->PlayCompleteEf(true);
    card->CheckTaskGuide();
    card->CanTouchComplete = true;
    AnnounceStripChanged();
    GuideTipsLogic();
    co_await Seconds(0.2);
    MergeGuideLogic::Instance().CheckMergeGuide();
}

void BaseOrderController::OrderRemoveRefresh(const std::vector<std::string>& orderIds) {
    if (!IsLive()) return;
    for (const std::string& id : orderIds)
        if (BaseOrderArea* card = GetTaskItem(id)) {
            std::erase(orderAreas, card);
            Start(this, Leave(card));
        }
    for (int i = 0; i < std::ssize(orderAreas); ++i) orderAreas[static_cast<size_t>(i)]->SiblingIndex = i;
}

Routine BaseOrderController::Leave(BaseOrderArea* card) {
    card->CanTouchComplete = false;
    card->PlayCompleteEf(false);
    float length = card->Play("DisAppear");
    co_await Seconds(length);
    Recycle(*card);
    widgets->RefreshComingSoonState();
    UpdateSibling();
    AnnounceStripChanged();
    EventEnum::TASK_COMPLETE_REFRESH.Raise();
}

void BaseOrderController::FinishOrder(const ServedOrder& served) {
    BaseOrderArea* card = GetTaskItem(served.order->id);
    if (!card) return;
    card->EndDelivery();
    Start(this, LeaveServed(card, served));
}

Routine BaseOrderController::LeaveServed(BaseOrderArea* card, ServedOrder served) {
    co_await Leave(card);
    UIRoot::SetEnableEventSystem(true);
    std::erase_if(served.newOrders, [](const OrderPtr& order) {  // their event may have ended during the delivery
        return !BaseOrderManager::CanCreateOrderUI(TypeOfOrder(*order));
    });
    RefreshOrder(served.newOrders);
    GuideTipsLogic();
    if (IsDelivering()) co_return;  // what may interrupt the player waits for the last of several orders
    OrderHooks::Instance().cardLeft.Raise();
    MergeGuideLogic::Instance().CheckTriggerProduct();
    MergeGuideLogic::Instance().CheckUnLockModule();
}

// ---- Scrolling

void BaseOrderController::ScrollToOrder() {
    if (IsLive() && BaseOrderManager::Instance().GetFirstCompletableOrderIndex() >= 0)
        Start(this, FinishOrderLocation());
}

// Scrolls to the front of the ready cards, but not away from one that is being served or explained, nor out of the
// player's hand.
Routine BaseOrderController::FinishOrderLocation() {
    co_await EndOfFrame();
    if (IsDelivering() || GuideSubSystem::Instance().IsShowingGuide() || scrollView->IsDragged()) co_return;
    int position = 0;
    if (!FirstCard(orderAreas, [](auto* card) { return IsEventOrder(*card->Order()) && card->IsComplteTask(); }))
        for (const BaseOrderArea* card : orderAreas)
            position += IsEventOrder(*card->Order()) && TypeOfOrder(*card->Order()) != OrderType::WeekReward;
    FinishOrderDoAnchorPos(position);
}

void BaseOrderController::FinishOrderDoAnchorPos(int position) {
    constexpr float cellHalfWidth = 150, seconds = 0.2f;
    scrolling.Kill();
    const BaseOrderArea* card = GetOrderAreaByIndex(position);
    if (!card) return;

    auto edgesOf = [this](const Node& node) {
        Vec3 corners[4];
        node.GetWorldCorners(corners);
        return std::pair(content->ToLocal(corners[0]).x, content->ToLocal(corners[2]).x);
    };
    const Node& viewport = *content->Parent();
    auto [cardLeft, cardRight] = edgesOf(card->GetNode());
    auto [viewLeft, viewRight] = edgesOf(viewport);
    if (cardLeft >= viewLeft && cardRight <= viewRight) return;

    float x = content->AnchoredPosition().x;
    x += cardLeft < viewLeft ? viewLeft - cardLeft + 2 * cellHalfWidth : viewRight - cardRight - cellHalfWidth;
    x = std::clamp(x, std::min(0.f, viewport.Size().x - content->Size().x), 0.f);
    StopScrollView();
    scrolling = Tween::MoveAnchoredX(*content, x, seconds);
}

void BaseOrderController::ScrollToTarget(const Node& target, CommonUtils::MoveTargetType targetAnchor,
                                         CommonUtils::MoveTargetType viewportAnchor, ScrollIf condition) {
    constexpr float seconds = 0.3f, nearEnough = 50;
    const Node& viewport = *content->Parent();
    if (condition == ScrollIf::Hidden && UIRoot::Instance().IsTargetCenterInArea(target, viewport)) return;
    CommonUtils::ScrollViewMoveTarget(*scrollView, target, viewport, {}, seconds, nearEnough, targetAnchor,
                                      viewportAnchor);
}

Vec3 BaseOrderController::ScrollBackTo(const Node& tile) {
    constexpr float seconds = 0.2f;
    const Node& viewport = *content->Parent();
    const float scrolled = content->AnchoredPosition().x;
    scrolling.Kill();
    StopScrollView();
    scrolling = Tween::MoveAnchoredX(*content, 0, seconds);
    return tile.ToWorld(tile.LocalRect().Center()) + viewport.ToWorld({-scrolled, 0}) - viewport.ToWorld({});
}

void BaseOrderController::StopScrollView() {
    scrollView->Stop();
}

}
