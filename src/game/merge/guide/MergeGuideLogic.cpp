#include "game/merge/guide/MergeGuideLogic.h"
#include "game/economy/FunctionUnlock.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "config/global/GlobalConfigManager.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/EnergyTorrentWindows.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "platform/core/Number.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideBoard.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

using Step = GuideTriggerPosition;

constexpr int AppleTree = 100004;

int PlayerLevel() {
    return ExperenceModel::Instance().GetLevel();
}

// The merge screen also comes to life behind the loading screen, where no step may point at it.
bool IsBoardInPlay() {
    return SceneFsm::Current() == StatusType::Game || SceneFsm::Current() == StatusType::Transition;
}

bool HasEmptyCell() {
    return Model().FindEmptyGrid(1, Board) >= 0;
}

// Returns the cells that hold an item with a view and pass the test, in board order.
template <class Test>
std::vector<int> ShownCells(const MergeBoard* board, Test test) {
    std::vector<int> cells;
    for (int cell = 0; board && board->IsIndexValid(cell); ++cell)
        if (const MergeBoard::Grid& grid = *board->GetGridByIndex(cell); grid.id > 0 && grid.board && test(grid))
            cells.push_back(cell);
    return cells;
}

// Returns whether the item is a resting producer that gems can wake.
bool CanBeWoken(const MergeBoardItem& item) {
    const TableMergeItem* row = item.Row();
    return row && item.IsInProductCD() && !IsType(row, MergeItemType::box) && MergeConfigManager::IsProductItem(row) &&
           row->cdspeed_cost.size() >= 2;
}

struct CurrentBoardForGuide : GuideBoard {
    int PlayerLevel() const override { return Game::PlayerLevel(); }
    bool HasEmptyCell() const override { return Model().FindEmptyGrid(1, Model().MergeBoardID1()) >= 0; }
    bool IsHandFull() const override {
        const MergeBoard* board = MergeBoard::Of(Model().MergeBoardID1());
        return board && board->IsPressed();
    }
    void ShowHand(Node& target) override { MergePromptManager::Instance().ShowPrompt(target.Position(), 1, &target); }
    void HideHand() override { MergePromptManager::Instance().HidePrompt(); }
};

}

void AddMergeGuide(Feature& feature) {
    feature.Provide<CurrentBoardForGuide>();
    GuideSubSystem::Instance().checksDue.Add([] {
        if (SceneFsm::Current() == StatusType::Game) MergeGuideLogic::Instance().CheckMergeGuide();
    });
}

MergeBoard* MergeGuideLogic::BoardView() {
    MergeMainController* screen = MergeMainController::Get();
    return screen ? screen->Board() : nullptr;
}

// Lessons in merging and tapping are given on the board in front of the player.
MergeBoard* MergeGuideLogic::TaughtBoard() {
    MergeBoardEnum current = Model().MergeBoardID1();
    return current == Board ? BoardView() : MergeBoard::Of(current);
}

void MergeGuideLogic::PointAtCell(GuideTargetType type, int cell, std::string param) {
    PointAtCell(*BoardView(), type, cell, std::move(param));
}

void MergeGuideLogic::PointAtCell(const MergeBoard& board, GuideTargetType type, int cell, std::string param) {
    Node* view = board.GetGridTransform(cell);
    GuideSubSystem::Instance().RegisterTarget(type, view, {.param = std::move(param), .topLayers = {view}});
}

void MergeGuideLogic::DropWhenOver(GuideTargetType step, int cell, bool (*lasts)(const MergeBoardItem&)) {
    constexpr const char* watch = "DropWhenOver";
    if (!GuideSubSystem::Instance().IsTargetTypeGuide(step)) return;
    CancelEvery(this, watch);
    Every(this, watch, 1, 1, [this, step, cell, lasts] {
        GuideSubSystem& guide = GuideSubSystem::Instance();
        const bool isOn = guide.IsTargetTypeGuide(step);
        const MergeBoardItem* item = isOn && BoardView() ? BoardView()->GetItem(cell) : nullptr;
        if (item && lasts(*item)) return;
        if (isOn) guide.CloseCurrent(GuideLimits::Lift);
        CancelEvery(this, watch);
    });
}

void MergeGuideLogic::CheckMergeGuide(Cause cause) {
    if (!IsBoardInPlay()) return;
    GuideSubSystem::Instance().Trigger(Step::EnterMerge);
    CheckTriggerProduct();
    CheckProduct();
    CheckMergeFinish();
    CheckProductFinish();
    CheckOrderNeedItem();
    CheckOrderFinish();
    ChoseBubbleProduct();
    CheckGetReward();
    ChoseCdProduct();
    CheckChoseItemGuide();
    if (cause != Cause::PointerUp) CheckUnLockModule();
    CheckUnLockDecoTask();
    EnergyTorrentLogic();
    CheckSmallThings();
    CheckMergePackageGuide();
    CheckBackHomeDecoNodeGuide();
    BoardHooks::Instance().guideChecked.Raise();

    // The hand that CheckProduct put on the tree makes way for that of a step.
    if (GuideSubSystem::Instance().IsShowingGuide()) MergeResourceManager::Instance().CancelMergeResource();
}

// --- Producers

void MergeGuideLogic::CheckTriggerProduct() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    std::vector<std::string> params = guide.GetActionParams(Step::ProductFinish);
    if (params.empty() || !BoardView()) return;
    int cell = BoardView()->GetGridById(ParseNumber<int>(params.front()).value_or(0));
    if (cell < 0) return;
    PointAtCell(GuideTargetType::ProductBuild, cell);
    guide.Trigger(Step::ProductFinish, "task_" + std::to_string(BaseOrderManager::FinishOrderCount()));
}

void MergeGuideLogic::CheckProduct() {
    int served = BaseOrderManager::FinishOrderCount();
    if (served != 2 && served != 3) return;
    pendingHint.Cancel();
    pendingHint = After(this, 1, [this] {
        MergeResourceManager& finder = MergeResourceManager::Instance();
        // A second hand would compete with that of a step.
        if (GuideSubSystem::Instance().IsShowingGuide() || (BoardView() && BoardView()->MergeTipList().size() >= 2))
            finder.CancelMergeResource();
        else if (SceneFsm::Current() == StatusType::Game && !UIManager::Instance().CanShowOtherWindows())
            CheckProduct();  // the hand would lie over a window, so it waits
        else if (SceneFsm::Current() == StatusType::Game)
            finder.GetMergeResource(RowOf(AppleTree), MergeResourceManager::Search::SourcesAndItem);
    });
}

void MergeGuideLogic::CheckProductFinish() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    std::vector<std::string> params = guide.GetActionParams(Step::ProductFinish);
    const MergeBoard* board = TaughtBoard();
    if (params.empty() || !board || Model().FindEmptyGrid(1, board->BoardId()) < 0) return;
    bool isTaught = guide.IsTargetTypeGuide(GuideTargetType::ProductBuild) && !guide.GetActionParams().empty();
    std::vector<int> cells =
        board->GetGridsById(ParseNumber<int>(isTaught ? guide.GetActionParams() : params.front()).value_or(0));
    if (cells.empty()) return;

    // Returns whether a tap on it brings something, if only after a rest.
    auto isFed = [&](int cell) {
        const MergeBoardItem* item = board->GetItem(cell);
        if (item && MergeConfigManager::IsMine(item->Row())) return EventBoard::Of(board->BoardId()).HasHoe();
        return item && (!IsType(item->Row(), MergeItemType::eatBuild) || Model().IsOpen(cell, board->BoardId()));
    };
    auto ready =
        std::ranges::find_if(cells, [&](int cell) { return isFed(cell) && !board->GetItem(cell)->IsInProductCD(); });
    if (ready != cells.end())
        TriggerProductFinish(*ready);
    else if (isFed(cells.front()))
        TriggerProductFinish(cells.front());
}

void MergeGuideLogic::TriggerProductFinish(int cell) {
    const MergeBoard* board = TaughtBoard();
    MergeBoardItem* item = board ? board->GetItem(cell) : nullptr;
    if (!item) return;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    std::string id = std::to_string(item->Id());
    PointAtCell(*board, GuideTargetType::ProductBuild, cell, id);
    guide.Trigger(Step::ProductFinish, id, id);
    bool hasMoved = guideGridIndex >= 0 && guideGridIndex != cell;
    guideGridIndex = cell;
    if (!guide.IsTargetTypeGuide(GuideTargetType::ProductBuild)) return;
    if (hasMoved) guide.TriggerCurrent();
    item->SetTapImageActive(true);
}

void MergeGuideLogic::ChoseCdProduct() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const MergeBoard* board = BoardView();
    if (guide.isFinished(Step::ChoseCdProduct) || !board) return;
    auto point = [this, &guide] {
        PointAtCell(GuideTargetType::ChoseCdProduct, cdGridItem);
        guide.Trigger(Step::ChoseCdProduct);
        DropWhenOver(GuideTargetType::ChoseCdProduct, cdGridItem, &CanBeWoken);
    };
    if (const MergeBoardItem* chosen = board->GetItem(cdGridItem); chosen && CanBeWoken(*chosen)) {
        point();
        if (guide.IsTargetTypeGuide(GuideTargetType::ChoseCdProduct)) guide.TriggerCurrent();
        return;
    }
    cdGridItem = -1;
    int cheapest = std::numeric_limits<int>::max();
    for (int cell : ShownCells(board, [](const MergeBoard::Grid& grid) { return CanBeWoken(*grid.board); })) {
        const int price = board->GetItem(cell)->Row()->cdspeed_cost[1];
        if (price > cheapest) continue;
        cheapest = price;
        cdGridItem = cell;
    }
    if (cdGridItem >= 0) point();
}

// --- Orders

void MergeGuideLogic::CheckOrderNeedItem() {
    const GuideSubSystem& guide = GuideSubSystem::Instance();
    const BaseOrderController* strip = BaseOrderController::Instance();
    if (guide.isFinished(Step::ClickTaskNeedItem) || PlayerLevel() > 2 || !strip) return;
    if (guide.findMatchConfig(Step::ClickTaskNeedItem, std::to_string(strip->GetFirstOrderNeedItemId())))
        strip->GetOrderAreaByIndex(0)->StartTaskGuide();
}

void MergeGuideLogic::CheckOrderFinish() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const BaseOrderController* strip = BaseOrderController::Instance();
    const BaseOrderArea* card = strip ? strip->GetOrderAreaByIndex(0) : nullptr;
    if (guide.isFinished(Step::TaskFinish) || !card) return;
    std::string order(card->OrderOrgId());
    if (Node* target = strip->GetFirstOrderGuide())
        guide.RegisterTarget(GuideTargetType::Task, target, {.param = order, .topLayers = {target->Parent()}});
    if (!strip->FirstOrderIsComplete() || strip->IsDelivering()) return;
    if (std::ranges::count(guide.GetActionParams(Step::TaskFinish), order))
        guide.Trigger(Step::TaskFinish, order, order);
}

// --- Items

void MergeGuideLogic::ChoseBubbleProduct() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.isFinished(Step::ChoseBubbleProduct)) return;
    auto isBubble = [](const MergeBoardItem& item) { return item.State() == MergeItemStatus::bubble; };
    auto bubbles = ShownCells(BoardView(), [&](const MergeBoard::Grid& grid) { return isBubble(*grid.board); });
    if (bubbles.empty()) return;
    PointAtCell(GuideTargetType::ChoseBubbleProduct, bubbles.front());
    guide.Trigger(Step::ChoseBubbleProduct);
    DropWhenOver(GuideTargetType::ChoseBubbleProduct, bubbles.front(), isBubble);
}

void MergeGuideLogic::CheckGetReward() {
    if (!IsBoardInPlay()) return;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const MergeMainController* screen = MergeMainController::Get();
    if (guide.isFinished(Step::GetReward) || !screen || !screen->RewardItemIsShow() || !HasEmptyCell()) return;
    // The player has to take everything that waits in front of the item, so all of that must fit on the board.
    int reachable = std::min(Model().GetRewardCount(Board), Model().GetEmptBoardItemCount(Board));
    for (const std::string& wanted : guide.GetActionParams(Step::GetReward))
        for (int place = 0; place < reachable; ++place) {
            if (std::to_string(Model().GetRewardItem(place, Board)->id) != wanted ||
                !guide.Trigger(Step::GetReward, wanted))
                continue;
            if (const BaseOrderController* strip = BaseOrderController::Instance())
                strip->ContentRect().SetAnchoredPosition({0, strip->ContentRect().AnchoredPosition().y});
            return;
        }
}

void MergeGuideLogic::CheckChoseItemGuide() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    std::vector<std::string> params = guide.GetActionParams(Step::ChoseItem);
    if (params.empty()) return;
    auto isUsable = [](const MergeBoard::Grid& grid) {
        auto state = static_cast<MergeItemStatus>(grid.state);
        return state == MergeItemStatus::open || state == MergeItemStatus::time;
    };
    for (int cell : ShownCells(BoardView(), isUsable)) {
        std::string id = std::to_string(BoardView()->GetGridByIndex(cell)->id);
        if (!std::ranges::count(params, id) || !guide.Trigger(Step::ChoseItem, id)) continue;
        PointAtCell(GuideTargetType::ChoseItem, cell);
        if (!guide.IsTargetTypeGuide(GuideTargetType::ChoseItem)) return;
        guide.TriggerCurrent();
        if (guide.AutoChoose()) BoardView()->SelectFocus(cell);
        return;
    }
}

// --- What opens up as the player gets on

void MergeGuideLogic::CheckUnLockModule() {
    CheckUnLockStore();
    CheckUnLockDecoTask();
}

void MergeGuideLogic::CheckUnLockStore() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!FunctionUnlock::IsOpen(FuncUnlockType::GameStore)) return;  // the step points at the shop's button
    const StoreEntrance* store = StoreEntrance::Find();
    if (!guide.isFinished(Step::ClickStore) && store && store->HasFreeThings() &&
        BaseOrderManager::FinishOrderCount() >= Config::GlobalConfigManager::GetNumValue("StoreGuideTaskNum") &&
        UnLockCheckUI())
        guide.Trigger(Step::ClickStore);
}

bool MergeGuideLogic::UnLockCheckUI() const {
    for (const char* path : {"Shop/UIStore", "Common/UIPopupLuckyBalloon", "Home/UIPopupReward",
                             "Merge/UIPopupMergePackage", "Home/UIPopupDailyChallenge"})
        if (UIManager::Instance().GetOpenedWindowByPath(path)) return false;
    return true;
}

bool MergeGuideLogic::CheckUnLockDecoTask() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const BaseOrderController* strip = BaseOrderController::Instance();
    if (guide.isFinished(Step::UnlockDeco) || !strip || !strip->GetNode().IsActive()) return false;
    guide.Trigger(Step::UnlockDeco, BaseOrderManager::FinishOrderCount() > 1 ? "order_finish" : "order_0");
    return true;
}

void MergeGuideLogic::EnergyTorrentLogic() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    if (guide.isFinished(Step::EnergyTorrent4) || guide.IsShowingGuide() || !energy.IsUnlock() || !energy.IsShowStart())
        return;
    guide.Trigger(energy.IsUnlock4Multiply() ? Step::EnergyTorrent4 : Step::EnergyTorrent1);
}

void MergeGuideLogic::CheckSmallThings() {
    constexpr double stay = 3;
    int multiplier = EnergyTorrentModel::Instance().GetMultiply();
    const OrderList orders = BaseOrderManager::ServableOrders();
    if (*hasToldOfSmallThings || multiplier < 2 || orders.empty() || GuideSubSystem::Instance().IsShowingGuide() ||
        !UIManager::Instance().CanShowOtherWindows() ||
        !std::ranges::all_of(orders, [multiplier](const OrderPtr& order) {
            return BaseOrderManager::LacksSmallThing(*order, multiplier);
        }))
        return;
    *hasToldOfSmallThings = true;
    UIEnergyTorrentTipsController::Show(Localized("ui_energy_frenzy_small"), stay);
}

void MergeGuideLogic::CheckMergePackageGuide() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const MergeMainController* screen = MergeMainController::Get();
    if (guide.isFinished(Step::MergeBoardFullGuideBag) || !screen || PlayerLevel() <= 2 ||
        !Model().MergeBoardIsFull(Board) || Model().IsBagFull(Board))
        return;
    Node* bag = &screen->BagButtonNode();
    guide.RegisterTarget(GuideTargetType::MergeBoardFullGuideBag, bag, {.topLayers = {bag}});
    guide.Trigger(Step::MergeBoardFullGuideBag);
}

void MergeGuideLogic::CheckBackHomeDecoNodeGuide() {
    if (const MergeMainController* screen = MergeMainController::Get())
        screen->BackDecoGuideObj().SetActive(PlayerLevel() == 2 && BaseOrderManager::CurrentOrders().IsEmpty());
}

}

template class Framework::Singleton<Game::MergeGuideLogic>;
