#include "game/orders/strip/BaseOrderArea.h"

#include <algorithm>
#include <cmath>

#include "common/time/TimeTexts.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/OrderEvents.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/BaseOrderCell.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/orders/strip/CustomerPortrait.h"
#include "game/orders/strip/OrderBadge.h"
#include "game/orders/strip/OrderDelivery.h"
#include "game/orders/strip/UIPopupCompleteOrderController.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Clock.h"
#include "platform/scene/Layout.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/MergeFtueBiManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr const char* rewardSlots[] = {"Root/StartGroup/Start", "Root/StartGroup/Start1"};

}

void BaseOrderArea::OnCreate() {
    body = &Child("Root");
    badgeGrid = &Child("Root/Person/Badges");
    for (size_t i = 0; i < cells.size(); ++i)
        cells[i] = Child(Format("Root/RewardList/MergeTaskRewardItem{0}", i)).Attach<BaseOrderCell>();
    Child<Button>("Root/Button").clicked.Add({this, &BaseOrderArea::OnCompleteButton});
    Child("Root/Button/Root/Text").Require<LocalizeText>()->SetTerm("ui_order_serve");
    OrderHooks::Instance().badge.Raise(*this);
    const double sinceWholeSecond = std::fmod(Clock::GameTime(), 1);  // the countdowns of all cards tick together
    Every(this, "RefreshRepeating", 1 - sinceWholeSecond, 1, [this] { RefreshRepeating(); });
}

// ---- The order

void BaseOrderArea::Init(OrderPtr shown) {
    order = std::move(shown);
    if (!order) return;
    Play("Normal");
    isCompleteTask = isServed = CanTouchComplete = false;
    PlayCompleteEf(false);
    for (const char* part : {"Root/TimeGroup", "Root/BG1"}) Child(part).SetActive(false);
    Child("Root/BG").SetActive(true);
    ShowRewards();
    ShowWishes();
    ShowPortrait();
    RefreshView(AnyItem, Recount::Initial);
    for (auto& [kind, badge] : badges) badge->Init(*order);
    FitWidth();
    RefreshDebugModule();
}

void BaseOrderArea::ShowRewards() {
    coinKind = RecoverCoinEvent::Get().ChangeTaskRewardType(UserData::Coin);
    for (size_t i = 0; i < std::size(rewardSlots); ++i) {
        Node& slot = Child(rewardSlots[i]);
        slot.SetActive(i < order->rewardIds.Count() && i < order->rewardNums.Count());
        if (!slot.IsActiveSelf()) continue;
        int id = RecoverCoinEvent::Get().ChangeTaskRewardType(order->rewardIds[i]);
        slot.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(id));
        slot.Child<Text>("Text").SetText(Utils::FormatNumber(order->rewardNums[i]));
        slot.Child("Arrow").SetActive(SlotOf(*order) == SlotType::WeekReward);
    }
}

void BaseOrderArea::ShowWishes() {
    for (size_t i = 0; i < cells.size(); ++i) {
        bool isWanted = i < order->needItemIds.Count();
        const TableMergeItem* row = isWanted ? RowOf(order->needItemIds[i]) : nullptr;
        if (isWanted && !row) Log::Error("物品id 配置错误  {0}", order->needItemIds[i]);
        cells[i]->GetNode().SetActive(row != nullptr);
        if (row) cells[i]->SetImageIcon(*row);
    }
}

void BaseOrderArea::ShowPortrait() {
    OrderType type = TypeOfOrder(*order);
    if (portrait || type == OrderType::LimitLine || type == OrderType::CrazeOrder) return;
    const auto& tables = Config::OrderConfigManager::Instance();
    if (SlotOf(*order) != SlotType::WeekReward && !tables.GetOrderHeadConfig(order->headId))
        order->headId = BaseOrderManager::RandomFreeHead();
    headIndex = order->headId;
    if (!tables.GetOrderHeadConfig(headIndex)) return;

    portrait = CustomerPortrait::Spawn(headIndex, Child("Root/Person/PortraitSkeleton"));
    if (!portrait) return;
    constexpr double offBeat = 0.77;  // seconds; neighbours do not breathe in step
    for (SkeletonView* figure : portrait->GetInChildren<SkeletonView>()) figure->Advance(offBeat * order->slot);
}

bool BaseOrderArea::RefreshView(int mergeId, Recount recount) {
    const BaseOrderManager& orders = BaseOrderManager::Instance();
    if (!order || isServed || (mergeId > 0 && !ContainsNeedId(mergeId))) return false;

    isFestive = ThemeDecorationEvent::Get().IsOpened();
    bool isPink = isFestive || TypeOfOrder(*order) == OrderType::LimitLine;
    bool allMet = true;
    isCompleteSubTask = false;
    bagItems.clear();
    for (size_t i = 0; i < order->needItemIds.Count(); ++i) {
        int id = order->needItemIds[i], need = order->needItemNums[i];
        int taken = 0;  // by earlier wishes for the same item
        for (size_t earlier = 0; earlier < i; ++earlier)
            if (order->needItemIds[earlier] == id) taken += order->needItemNums[earlier];
        BaseOrderManager::Stock stock = BaseOrderManager::CountStock(id);
        int have = std::max(0, stock.onBoard + stock.inBags - taken);
        bool isMet = have >= need;
        allMet = allMet && isMet;
        isCompleteSubTask = isCompleteSubTask || isMet;
        for (int n = std::max(0, stock.onBoard - taken); isMet && n < need; ++n) bagItems.push_back(id);
        if (i >= cells.size()) continue;
        cells[i]->SetCount(have, need);
        cells[i]->SetDoneStatus(isMet, isPink ? BaseOrderCell_BGColor::pinkBG : BaseOrderCell_BGColor::blueBG);
    }

    bool isReady = (allMet || orders.IsDebugFinishOrder(order->id)) && BaseOrderManager::MayBeServed(*order);
    Child("Root/Button").SetActive(isReady);
    Child("Root/vfx_BG_soft_clip").SetActive(isReady);
    if (isReady != isCompleteTask) PlayCompleteEf(isReady, recount == Recount::Initial);
    if (isReady && !isCompleteTask && recount == Recount::AfterChange)
        Start(this, AfterDelay(0.3f, &BaseOrderArea::PlayReadySound));
    if (!isReady) SetArrowActive(false);
    isCompleteTask = isReady;
    if (isReady) MergeFtueBiManager::SendFtueBi(MergeFtueBiManager::SendType::FinishTask, order->id.Get());
    return isReady;
}

void BaseOrderArea::Complete() {
    isCompleteTask = isCompleteSubTask = CanTouchComplete = false;
    SetArrowActive(false);
    PlayCompleteEf(false);
    CustomerPortrait::DeSpawn(headIndex, portrait.Get());
    portrait = nullptr;
    headIndex = -1;
    order = nullptr;
    restX.reset();
    Tween::KillOf(body.Get(), /*complete=*/true);
}

std::string_view BaseOrderArea::OrderOnlyId() const {
    return order ? std::string_view(order->id) : "";
}

std::string_view BaseOrderArea::OrderOrgId() const {
    return order ? std::string_view(order->orgId) : "";
}

bool BaseOrderArea::ContainsNeedId(int itemId) const {
    return order && order->needItemIds.Contains(itemId);
}

int BaseOrderArea::GetFirstNeedItemId() const {
    return order ? cells[0]->Id() : -1;
}

// ---- Serving

bool BaseOrderArea::AcceptsTap() const {
    return order && CanTouchComplete && !isServed;
}

void BaseOrderArea::OnCompleteButton() {
    if (!AcceptsTap() || !BaseOrderManager::MayBeServed(*order)) return;
    if (bagItems.empty()) return (void)Deliver({});
    UIPopupCompleteOrderController::ShowEnsurePopup(bagItems, {this, [this, asked = order] {
                                                                   if (order == asked && AcceptsTap()) Deliver({});
                                                               }});
}

bool BaseOrderArea::OnSpecialComplete(bool isDiscount, int gems) {
    return AcceptsTap() && Deliver({.checkHave = false, .isDiscount = isDiscount, .gems = gems});
}

bool BaseOrderArea::Deliver(BaseOrderManager::ServeOptions options) {
    isServed = true;  // the card keeps its ticks while its items leave the board
    isDelivered = false;
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::Task, order->orgId);
    if (BaseOrderManager::Instance().FinishOrder(this, options)) return true;
    isServed = false;
    RefreshView(AnyItem, Recount::Initial);  // another order has just taken an item
    return false;
}

void BaseOrderArea::PlayDelivery(const ServedOrder& served) {
    CanTouchComplete = false;
    SetArrowActive(false);
    ShowRewards();  // the kind that was paid
    Child("Root/Button").SetActive(false);
    if (portrait) CustomerPortrait::Rejoice(*portrait);
    Start(this, OrderDelivery::Play(this, served));
    BaseOrderController::Instance()->FinishOrderDoAnchorPos(SiblingIndex);
}

// ---- Parts

Node* BaseOrderArea::GetCellTransform(int index) const {
    return index >= 0 && index < std::ssize(rewardSlots) ? &Child(rewardSlots[index]) : nullptr;
}

Node& BaseOrderArea::GuideObj() const {
    return Child("Root/guide");
}

Vec3 BaseOrderArea::ButtonPosition() const {
    return OrderDelivery::CenterOf(Child("Root/Button"));
}

// ---- Badges

Node& BaseOrderArea::MakeBadgeNode(std::string_view view, BadgePlace place) {
    Node* parent = place == BadgePlace::Beside ? badgeGrid.Get() : body.Get();
    if (place == BadgePlace::ForCustomer) parent = &Child("Root/Person/PortraitSkeleton");
    Node* node = Views::Create(view, parent);
    if (!node) node = Node::Create("Missing", parent);
    node->SetActive(false);
    return *node;
}

Node* BaseOrderArea::BadgeNode(OrderBadgeKind kind) const {
    OrderBadge* badge = Badge(kind);
    return badge ? &badge->GetNode() : nullptr;
}

bool BaseOrderArea::ShowsBadge(OrderBadgeKind kind) const {
    const Node* node = BadgeNode(kind);
    return node && node->IsActiveSelf();
}

Vec3 BaseOrderArea::BadgePosition(OrderBadgeKind kind) const {
    OrderBadge* badge = Badge(kind);
    return OrderDelivery::CenterOf(badge ? badge->FlightStart() : *body);
}

void BaseOrderArea::ShowCountdown(int64_t milliseconds) {
    Child("Root/TimeGroup").SetActive(true);
    Child<Text>("Root/TimeGroup/TimeText").SetText(CommonUtils::IconTimeStr(milliseconds));
}

void BaseOrderArea::RefreshRepeating() {
    OrderPtr shown = order;  // a badge may end its event and remove the order
    if (!shown || isServed || !IsShown()) return;
    if (RecoverCoinEvent::Get().ChangeTaskRewardType(UserData::Coin) != coinKind) ShowRewards();
    if (ThemeDecorationEvent::Get().IsOpened() != isFestive) RefreshView(AnyItem, Recount::Initial);
    for (auto& [kind, badge] : badges) badge->Refresh(*shown);
    if (CountBadges() != shownBadges || BadgesInColumn() != badgesInColumn) FitWidth();
    for (const auto& cell : cells) cell->SetShopTipStatus();
}

int BaseOrderArea::CountBadges() const {
    return static_cast<int>(std::ranges::count_if(badgeGrid->Children(), &Node::IsActiveSelf));
}

// The time that is left stands above them.
int BaseOrderArea::BadgesInColumn() const {
    return Child("Root/TimeGroup").IsActiveSelf() ? 2 : 3;
}

// The card is as wide as its items, its rewards, or the customer with the badges need.
void BaseOrderArea::FitWidth() {
    constexpr float widths[] = {106, 106, 146, 214}, portraitWidth = 86, besidePay = 26;
    shownBadges = CountBadges();
    badgesInColumn = BadgesInColumn();
    auto& grid = badgeGrid->Child<GridLayout>("");
    LayoutGroup::Rules rules = grid.GetRules();
    rules.columns = (shownBadges + badgesInColumn - 1) / badgesInColumn;
    grid.SetRules(rules);
    badgeGrid->SetActive(shownBadges > 0);

    size_t items = std::min(order->needItemIds.Count(), cells.size());
    Node& pay = Child("Root/StartGroup");
    RebuildNow(pay);
    float customer = portraitWidth + static_cast<float>(rules.columns) * (rules.cellSize.x + rules.spacing.x);
    GetNode().SetSize({std::max({widths[items], pay.Size().x + besidePay, customer}), GetNode().Size().y});
}

// ---- Looks

float BaseOrderArea::Play(std::string_view state) {
    auto& animator = Child<Animator>("");
    animator.Play(state);
    return animator.CurrentLength();
}

void BaseOrderArea::PlayCompleteEf(bool playBomEf, bool delayAnim) {
    Node& glow = Child("Root/VFX_Hint_01");
    glow.SetActive(false);  // showing it again restarts it
    glow.SetActive(playBomEf);
    if (!playBomEf || !CanTouchComplete) return;
    if (delayAnim)
        Start(this, AfterDelay(0.1f, &BaseOrderArea::PlayReady));
    else
        PlayReady();
}

Routine BaseOrderArea::AfterDelay(float seconds, void (BaseOrderArea::*step)()) {
    co_await Seconds(seconds);
    (this->*step)();
}

void BaseOrderArea::PlayReadySound() {
    AudioManager::PlaySound(SoundId::OrderReady);
}

void BaseOrderArea::SetArrowActive(bool isShown) {
    Child("Root/Arrow").SetActive(isShown);
}

void BaseOrderArea::CheckTaskGuide() {
    constexpr int lastTaughtLevel = 2;
    if (!GuideSubSystem::Instance().isFinished(GuideTriggerPosition::ClickTaskNeedItem) &&
        ExperenceModel::Instance().GetLevel() <= lastTaughtLevel)
        Start(this, AfterDelay(0.2f, &BaseOrderArea::StartTaskGuide));
}

void BaseOrderArea::StartTaskGuide() {
    if (cells[0]->IsDone()) return;  // who has made it knows how
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* cell = &cells[0]->GetNode();
    const std::string item = std::to_string(cells[0]->Id());
    guide.RegisterTarget(GuideTargetType::ClickTaskNeedItem, cell, {.param = item, .topLayers = {cell}});
    guide.Trigger(GuideTriggerPosition::ClickTaskNeedItem, item, item);
}

void BaseOrderArea::RefreshWaringStatus() {
    for (const auto& cell : cells)
        cell->SetWarningStatus(
            !MergeResourceManager::HaveMergeItem(RowOf(cell->Id()), MergeResourceManager::Boxes::Ignore));
}

void BaseOrderArea::RefreshDebugModule() {
    bool isOpen = order && BaseOrderManager::Instance().IsOpenDebugModule;
    Child("Root/DebugInfo").SetActive(isOpen);
    if (!isOpen) return;
    std::string text = Format("{0}\ntype {1} slot {2}\n", order->id.Get(), order->type.Get(), order->slot.Get());
    for (int id : order->needItemIds) text += Format("{0} ", id);
    for (const ResData& reward : ResData::FromLists(order->rewardIds.Copy(), order->rewardNums.Copy()))
        text += Format("+{0}:{1} ", reward.id, reward.count);
    Child<Text>("Root/DebugInfo/Text").SetText(text);
}

void BaseOrderArea::SlideIntoPlace() {
    constexpr float seconds = 0.2f;
    float x = GetNode().AnchoredPosition().x;
    float moved = restX.value_or(x) - x;
    restX = x;
    if (moved == 0) return;
    Tween::KillOf(body.Get());
    body->SetAnchoredPosition(body->AnchoredPosition() + Vec2{moved, 0});
    Tween::MoveAnchoredX(*body, 0, seconds);
}

}
