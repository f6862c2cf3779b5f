#include "events/offers/progress/UIPopupGiftBagProgressTaskController.h"

#include <algorithm>

#include "common/view/ScreenShape.h"
#include "common/view/ShieldButtonOnClick.h"
#include "events/offers/progress/GiftBagProgressEvents.h"
#include "events/offers/progress/GiftBagProgressModel.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizeText.h"
#include "store/model/StoreModel.h"
#include "ui/widgets/Replay.h"

namespace Game {

namespace {

constexpr const char* growingList = "Root/Scroll View/Viewport/Content";
constexpr const char* growingBuyButton = "Root/BuyGroup/Buy/Button";

GiftBagProgressModel& ShownGift() {
    return GiftBagProgressModel::Instance();
}

void ShowOnSign(const Node& sign, const ResData& amount) {
    sign.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(amount.id));
    sign.Child("Text").Require<LocalizeText>()->SetArtNum(amount.count);
}

}

bool UIPopupGiftBagProgressTaskController::Open(GrowingGiftSource source) {
    return UIManager::Open<UIPopupGiftBagProgressTaskController>(source) != nullptr;
}

void UIPopupGiftBagProgressTaskController::PrivateAwake() {
    ScreenShape::StayBelowCounters(GetNode());
    BindHelp(UINameConst::UIGiftBagProgressHelp);
    CommonUtils::SetShieldButUnEnable(BindClick(growingBuyButton, [this] { Buy(); }));
    EventGiftBagProgressBuyStateChange.Listen({this, [this] {
                                                   unlocking.Stop();
                                                   unlocking = Start(this, OnBuy());
                                               }});
    Callback<> taskChanged{this, &UIPopupGiftBagProgressTaskController::OnTaskChanged};
    EventGiftBagProgressCollectTask.Listen(taskChanged);
    EventGiftBagProgressCompleteTask.Listen(taskChanged);
    Every(this, "Deadlines", 1, 1, [this] {
        for (GiftBagProgressTaskItem* row : rows) row->RefreshTimeGroupShow();
        ShowHarvest();
    });
}

void UIPopupGiftBagProgressTaskController::OnOpen() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_PROGRESS_TAP_INTO,
                                            std::to_string(static_cast<int>(args)), ShownGift().IsBought() ? "1" : "0");
    RefreshUI();
    UpdateCanvasSortOrder();
}

// Rewards fly to the currency bar, which therefore lies above the dim.
void UIPopupGiftBagProgressTaskController::UpdateCanvasSortOrder() {
    if (IsWindowOpened()) CurrencyGroupManager::Instance().SetCanvasSortOrder(GetCanvas()->Order() + 1);
}

void UIPopupGiftBagProgressTaskController::OnCloseWindow(bool) {
    CurrencyGroupManager::Instance().RecoverCanvasSortOrder();
}

// --- Showing

void UIPopupGiftBagProgressTaskController::RefreshUI() {
    pack = ShownGift().GlobalConfig();
    if (!pack || ShownGift().DailyTaskConfig().empty()) return;
    const ResList contents = pack->AsDeal().goods;
    ShowOnSign(Child("Root/LocalizeSpecialTitie/En"), contents.front());
    ShowOnSign(Child("Root/LocalizeSpecialTitie/Other"), contents.front());
    Child<RewardRow>("Root/BuyGroup/Rewards").Show(contents, {.isForSale = true});
    Child<Text>("Root/TagGroup/Tag/Text1").SetText(pack->TagText);
    SetBtn();
    CreateRows();
    SortRows();
    ShowHarvest();
    Child(growingList).SetAnchoredPosition({});
    Child("Root/Pot/Plant").SetLocalScale(PlantScale());
}

// The sign adds up what the rows pay in the currency of the first one. A task whose deadline has passed has no row.
void UIPopupGiftBagProgressTaskController::ShowHarvest() {
    if (rows.empty()) return;
    ResData sum{rows.front()->Task().RewardId[0], 0};
    for (const GiftBagProgressTaskItem* row : rows) {
        if (!row->GetNode().IsActiveSelf()) continue;
        for (const ResData& reward : GiftBagProgressModel::RewardsOf(row->Task()))
            if (reward.id == sum.id) sum.count += reward.count;
    }
    ShowOnSign(Child("Root/Harvest"), sum);
}

void UIPopupGiftBagProgressTaskController::SetBtn() {
    if (!pack) return;
    bool isBought = ShownGift().IsBought();
    Node& button = Child(growingBuyButton);
    button.SetActive(!isBought);
    button.Child<Text>("Text").SetText(StoreModel::Instance().GetPrice(pack->ShopId));
    std::string formerPrice = pack->OriginalShopId > 0 ? StoreModel::Instance().GetPrice(pack->OriginalShopId) : "";
    button.Child<Text>("Text/Text2").SetText(formerPrice);
    button.Child("Strike").SetActive(!formerPrice.empty());
    Child("Root/BuyGroup/Buy/Planted").SetActive(isBought);
    Child("Root/TagGroup").SetActive(!isBought && !pack->TagText.empty());
    Child("Root/Host/Speech/Text")
        .Require<LocalizeText>()
        ->SetTerm(isBought ? "growing_gift_host_bought" : "growing_gift_host");
}

void UIPopupGiftBagProgressTaskController::CreateRows() {
    const auto& tasks = ShownGift().DailyTaskConfig();
    if (std::ranges::equal(rows, tasks, {}, [](const GiftBagProgressTaskItem* row) { return &row->Task(); })) return;
    unlocking.Stop();
    for (GiftBagProgressTaskItem* row : rows) row->GetNode().DestroyNow();
    rows.clear();
    Node& list = Child(growingList);
    for (const auto* task : tasks) {
        Node* node = Node::Copy(list.Child(task->IsTimed() ? "TimeTask" : "Task"), &list);
        node->SetName("Task" + std::to_string(task->Id));
        node->SetActive(true);
        rows.push_back(node->Attach<GiftBagProgressTaskItem>());
        rows.back()->claimedLocked = {this, &UIPopupGiftBagProgressTaskController::ShowLockTip};
        rows.back()->Init(*task);
    }
}

// What can be claimed comes first, and what has been claimed last.
std::vector<GiftBagProgressTaskItem*> UIPopupGiftBagProgressTaskController::GetSortList() const {
    std::vector sorted = rows;
    std::ranges::stable_sort(sorted, {}, [](const GiftBagProgressTaskItem* row) {
        return ShownGift().IsClaimed(row->Task()) ? 2 : ShownGift().IsClaimable(row->Task()) ? 0 : 1;
    });
    return sorted;
}

void UIPopupGiftBagProgressTaskController::SortRows() {
    for (GiftBagProgressTaskItem* row : GetSortList()) {
        row->RefreshView();
        row->GetNode().SetLastSibling();
    }
}

float UIPopupGiftBagProgressTaskController::PlantScale() const {
    constexpr float seedling = 0.55f;
    auto grown = std::ranges::count_if(rows, [](const GiftBagProgressTaskItem* row) {
        return ShownGift().IsTaskComplete(row->Task()) || ShownGift().IsClaimed(row->Task());
    });
    return seedling + (1 - seedling) * static_cast<float>(grown) / static_cast<float>(std::max<size_t>(rows.size(), 1));
}

// --- What happens while it is open

void UIPopupGiftBagProgressTaskController::Buy() {
    if (pack && ShownGift().IsOpenPrivate() && !ShownGift().IsBought()) ShownGift().Sell(ShownGift().DealOf(*pack));
}

Routine UIPopupGiftBagProgressTaskController::OnBuy() {
    SetBtn();
    SortRows();
    const std::vector sorted = GetSortList();
    for (GiftBagProgressTaskItem* row : sorted) row->PrepareUnlock();
    for (GiftBagProgressTaskItem* row : sorted) {
        row->PerformUnlock();
        co_await Seconds(0.3);
    }
}

void UIPopupGiftBagProgressTaskController::OnTaskChanged() {
    unlocking.Stop();  // the refresh takes all the locks off
    SortRows();
    Tween::Scale(Child("Root/Pot/Plant"), PlantScale(), 0.4f).SetEase(Ease::OutBack);
}

void UIPopupGiftBagProgressTaskController::ShowLockTip() {
    constexpr double seconds = 2;
    Node& tip = Child("Root/Lock");
    Replay(tip);
    hidingLockTip.Cancel();
    hidingLockTip = After(
        &tip, seconds, [&tip] { tip.SetActive(false); }, ClockKind::Real);
}

}
