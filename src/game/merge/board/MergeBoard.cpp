// Cells, arrivals and selection.
#include "game/merge/board/MergeBoard.h"

#include <algorithm>
#include <optional>

#include "common/events/EventEnum.h"
#include "common/pool/SimpleViewObjectPool.h"
#include "framework/Manager.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/merge/board/FocusLogic.h"
#include "game/merge/board/MergeBoardFullController.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/board/MergeEffectManager.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardKind.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Producing.h"
#include "platform/animation/Animator.h"
#include "platform/core/Clock.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "services/audio/AudioManager.h"
#include "services/view/PlayAnimation.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr const char* ItemView = "Prefabs/Merge/Item1";
constexpr const char* ProductTimer = "RefreshAllProduct";
constexpr int CornerInset = 35;         // of a held item's corners that reach for a twin
constexpr float PictureChange = 0.17f;  // into a merge: the two have met

// Keeps the spare item views of all boards, out of sight, for the whole run.
struct CellViewPool : Manager<CellViewPool> {
    void OnCreate() override {
        constexpr int capacity = 120;
        GetNode().SetName("MergeItemPoolRoot");
        GetNode().SetLocalPosition({10000, 10000, 10000});
        views.emplace(&GetNode()).SetCapacity(ItemView, capacity, capacity);
    }
    std::optional<SimpleViewObjectPool> views;
};

SimpleViewObjectPool& ItemPool() {
    return *CellViewPool::Instance().views;
}

}

void MergeBoard::InitPool() {
    ItemPool().CreateCache(ItemView, {}, Model().GetBoardCount(MergeBoardEnum::Main));
}

MergeBoard* MergeBoard::Of(MergeBoardEnum board) {
    return dynamic_cast<MergeBoard*>(MergeBoardView::Of(board));
}

// ---- Life

void MergeBoard::OnCreate() {
    InitBoardId();
    Node& view = GetNode();
    content = view.Find("Main/Content");
    fullShield = view.Find("Main/FullShield");
    dragLayer = view.Find("Main/DragLayer");
    Node* focus = view.Find("Main/Focus");
    if (!content || !fullShield || !dragLayer || !focus)
        return Log::Error("{0} is no board: Main needs Content, FullShield, DragLayer and Focus", view.Path());
    focusLogic = focus->Attach<FocusLogic>();
    RefreshInitGrids();

    MergeEvent::MERGE_BOARD_USE_ITEM.Listen({this, &MergeBoard::HearUse});
    MergeEvent::MERGE_BOARD_NEW_ITEM.Listen({this, &MergeBoard::HearNew});
    MergeEvent::MERGE_BOARD_REFRESH.Listen({this, &MergeBoard::HearRefresh});
    MergeEvent::MERGE_BORAD_SELL_ITEM.Listen({this, &MergeBoard::HearSale});
    EventEnum::ORDER_REFRESH.Listen({this, [this] {
                                         RefreshBaseOrder();
                                         AutoTips();
                                     }});
    MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND.Listen({this, &MergeBoard::RefreshEnergyTorrentState});
    MergeEvent::MERGE_BORAD_REFRESH_COMBO_DOUBLE.Listen({this, &MergeBoard::RefreshEnergyTorrentState});
    MergeEvent::MERGE_BORAD_REFRESH_UNLIMITEDPRODUCT.Listen({this, &MergeBoard::RefreshUnlimitedProductState});

    focusLogic->Hide();
    AddEventObject(content.Get());
    TakeTouches();
}

void MergeBoard::OnShow() {
    // Whatever was moving when the board was left has arrived.
    for (int index = 0; index < static_cast<int>(grids.size()); ++index) {
        grids[static_cast<size_t>(index)].isAnim = false;
        PutInPlace(index);
    }
    arriving.clear();
    StopAllTweenAnim();
    mergeTipList.clear();
    AutoTips();
    CancelEvery(this, ProductTimer);
    Every(this, ProductTimer, 1, 1, [this] { RefreshAllProduct(); });
}

void MergeBoard::OnHide() {
    FinishDig();
    DropPress();
    mergeTipList.clear();
    leaning.Stop();
    askingGuide.Stop();
    CancelEvery(this, ProductTimer);
    if (!App::IsQuitting()) UIManager::Close<MergeBoardFullController>();  // its words are about a cell
}

void MergeBoard::OnPause(bool paused) {
    if (!paused) RestoreInput();
}

// ---- The grid

void MergeBoard::InitGrids(int number) {
    grids.assign(static_cast<size_t>(number), {});
    isBuilding = true;
    // From the top, so that lower rows lie in front.
    for (int y = boardHeight - 1; y >= 0; --y)
        for (int x = 0; x < boardWidth; ++x)
            RefreshGrid({.board = boardId, .cell = x + y * boardWidth, .source = RefreshItemSource::notDeal});
    isBuilding = false;
    UpdateSibling(/*isAdapt=*/false);
    AutoTips();
}

void MergeBoard::RefreshInitGrids() {
    if (!focusLogic) return;
    DropPress();
    CancelTip();
    for (Grid& grid : grids) ReleaseView(grid);
    // The model may make the board after its view, and then calls this again.
    const BoardKind* kind = BoardKind::Find(boardId);
    bool isMade = Model().GetBoardCount(boardId) > 0;
    if (!isMade && !kind) Log::Error("The merge board {0} has no BoardKind", static_cast<int>(boardId));
    boardWidth = isMade ? Model().GetBoardWidth(boardId) : kind ? kind->width : 1;
    boardHeight = isMade ? Model().GetBoardHeight(boardId) : kind ? kind->height : 1;
    boardRect = content->LocalRect();
    gridSize = {boardRect.width / static_cast<float>(boardWidth), boardRect.height / static_cast<float>(boardHeight)};
    InitGrids(boardWidth * boardHeight);
}

void MergeBoard::PutInPlace(int index) {
    MergeBoardItem* item = GetItem(index);
    if (!item) return;
    Node& view = item->GetNode();
    if (view.Parent() != content.Get()) view.SetParent(content.Get());
    view.SetLocalPosition(IndexToPos(index));
}

void MergeBoard::ReleaseView(Grid& grid) {
    if (!grid.board) return;
    grid.board->SetId(-1);
    grid.board->Reset();
    ItemPool().Release(&grid.board->GetNode());
    grid.board = nullptr;
}

void MergeBoard::RefreshGrid(const CellChange& change) {
    MergeItemPtr stored = Model().GetBoardItem(change.cell, boardId);
    if (!stored || !IsIndexValid(change.cell)) return;
    int index = change.cell, id = stored->id, state = stored->state;
    RefreshItemSource source = change.source;
    Grid& grid = grids[static_cast<size_t>(index)];
    grid.isAnim = false;
    bool isOther = id != grid.id;
    if (isOther) {
        if (IsHinted(index)) CancelTip();
        if (index == selectIndex) SelectFocus(-1);
    }

    if (id >= 1 && !isOther && grid.board) {
        if (state != grid.state) ChangeState(index, state);
        AutoTips();
        return;
    }

    if (isOther) ReleaseView(grid);
    grid.id = id;
    if (id > 0) grid.oldId = id;
    grid.state = state;
    if (id < 0) {
        AutoTips();
        return UpdateSibling(/*isAdapt=*/true);
    }
    if (!RowOf(id)) return Log::Error("cell {0} holds {1}, which is no item", index, id);
    if (!grid.board) {
        TakeView(index);
        if (source == RefreshItemSource::mergeOk || source == RefreshItemSource::mergeOk_omnipoten)
            grid.board->ShowOnly(change.oldItemId);  // until the merge has closed over it
    }
    Arrive(index, change.oldCell, source);
    // The coins of a bubble that bursts in the hand stay in it.
    if (index == activeIndex && !dragLock && pressedNode == content && grid.board) {
        Lift(*grid.board);
        PlaceHeld();
    }
}

void MergeBoard::ChangeState(int index, int state) {
    Grid& grid = grids[static_cast<size_t>(index)];
    bool wasBox = grid.state == static_cast<int>(MergeItemStatus::box);
    grid.state = state;
    grid.board->SetState(static_cast<MergeItemStatus>(state));
    if (wasBox)
        ShowOpened(index);
    else
        grid.board->UpdateData();
    StartChoseMergeItemGuide();
    RefreshGridState(index);
}

// A view out of the pool for what the cell holds.
void MergeBoard::TakeView(int index) {
    Grid& grid = grids[static_cast<size_t>(index)];
    Node* view = &ItemPool().Create(ItemView);
    view->SetParent(content.Get());
    view->SetName("Item_" + std::to_string(index));
    auto* item = view->Require<MergeBoardItem>();
    grid.board = item;
    item->SetBoardId(boardId);
    item->SetId(grid.id);
    item->SetState(static_cast<MergeItemStatus>(grid.state));
    item->SetIndex(index);
    item->Reset();
    item->UpdateData();
}

void MergeBoard::Arrive(int index, int oldIndex, RefreshItemSource source) {
    Grid& grid = grids[static_cast<size_t>(index)];
    Ref<MergeBoardItem> item = grid.board;
    item->GetNode().SetLocalPosition(IndexToPos(index));
    grid.isAnim = true;
    arriving.push_back(&item->GetNode());
    AddSiblingTransform(item->GetNode());
    DoAnimation(index, oldIndex, source, {this, [this, item] {
                                              if (item) EndArrival(*item);
                                          }});
    StartChoseMergeItemGuide();
}

void MergeBoard::EndArrival(MergeBoardItem& item) {
    std::erase(arriving, &item.GetNode());
    DelSiblingTransform(item.GetNode());
    UpdateSibling(/*isAdapt=*/true);
    int index = item.Index();  // it may have been moved on meanwhile
    if (GetItem(index) != &item) return;
    grids[static_cast<size_t>(index)].isAnim = false;
    RefreshGridState(index);
    AutoTips();
}

void MergeBoard::RefreshGridState(int index) {
    MergeBoardItem* item = GetItem(index);
    MergeItemPtr stored = Model().GetBoardItem(index, boardId);
    if (!item || !stored || stored->id < 0) return;
    bool canServe = MergeManager::IsOpen(stored);
    item->SetDailyTaskStatus(false);
    item->SetOrderTaskStatus(false);
    item->SetGarageCleanupStatus(false);
    item->SetTaskStatus(canServe && BoardOrders::Get().IsItemWanted(stored->id),
                        canServe && BoardOrders::Get().IsItemReady(stored->id));
}

void MergeBoard::RefreshGridsStatus() {
    for (const Grid& grid : grids)
        if (grid.board) grid.board->RefreshAllStatus();
}

void MergeBoard::RefreshGridsImage() {
    for (const Grid& grid : grids)
        if (grid.board) grid.board->UpdateIconImage(grid.board->Id());
}

void MergeBoard::RefreshOneProduct(int index) {
    if (MergeBoardItem* item = GetItem(index)) item->RefreshAllStatus();
}

// ---- What the model says

void MergeBoard::HearUse(MergeBoardEnum board, int cell, int itemId) {
    if (board == boardId) OnUseItem(cell, itemId);
}

void MergeBoard::HearNew(const CellChange& change) {
    if (change.board == boardId) OnNewItem(change.cell, change.oldCell, change.itemId, change.oldItemId, change.source);
}

void MergeBoard::HearRefresh(const CellChange& change) {
    if (change.board != boardId || change.cell < 0) return;
    if (!dig || !dig->isRecording) return RefreshGrid(change);
    (change.source == RefreshItemSource::product ? dig->outputs : dig->rest).push_back(change);
}

void MergeBoard::HearSale(MergeBoardEnum board, int cell) {
    if (board == boardId) PlayLeaving(cell);
}

void MergeBoard::RefreshBaseOrder() {
    for (int i = 0; i < static_cast<int>(grids.size()); ++i) RefreshGridState(i);
}

void MergeBoard::RefreshEnergyTorrentState() {
    for (const Grid& grid : grids)
        if (grid.board) grid.board->UpdateData();
}

void MergeBoard::RefreshUnlimitedProductState() {
    RefreshGridsStatus();
}

// ---- Places

Vec3 MergeBoard::IndexToPos(int index) const {
    auto x = static_cast<float>(index % boardWidth), y = static_cast<float>(index / boardWidth);
    return {boardRect.x + (x + 0.5f) * gridSize.x, boardRect.y + (y + 0.5f) * gridSize.y, 0};
}

Vec3 MergeBoard::IndexToPosition(int index) const {
    return content ? content->ToWorld(IndexToPos(index)) : Vec3{};
}

int MergeBoard::PosToIndex(Vec3 pos) const {
    if (std::abs(pos.z) >= 1) return -1;
    // Truncated: up to a cell beside the left and lower edge still counts as on the board.
    float x = std::trunc((pos.x - boardRect.x) / gridSize.x), y = std::trunc((pos.y - boardRect.y) / gridSize.y);
    bool isInside = x >= 0 && y >= 0 && x < static_cast<float>(boardWidth) && y < static_cast<float>(boardHeight);
    return isInside ? static_cast<int>(x) + static_cast<int>(y) * boardWidth : -1;
}

int MergeBoard::FindSameIndex(Vec3 pos, int index) const {
    if (const Grid* held = GetGridByIndex(index); held && held->id >= 0) {
        auto reach = [](float size) { return static_cast<float>(static_cast<int>(size * 0.5f) - CornerInset); };
        constexpr Vec2 corners[] = {{-1, 1}, {1, 1}, {-1, -1}, {1, -1}};
        for (Vec2 corner : corners) {
            int cell = PosToIndex({pos.x + corner.x * reach(gridSize.x), pos.y + corner.y * reach(gridSize.y), pos.z});
            const Grid* grid = cell == index ? nullptr : GetGridByIndex(cell);
            if (grid && grid->board && grid->id == held->id && (grid->state == 1 || grid->state == 3)) return cell;
        }
    }
    return PosToIndex(pos);
}

std::vector<int> MergeBoard::FindNearGrid(int index, int near) const {
    std::vector<int> ring;
    int x = index % boardWidth, y = index / boardWidth;
    auto add = [&](int atX, int atY) {
        int cell = atX + atY * boardWidth;
        if (IsInArea(atX, atY) && cell != index && std::ranges::find(ring, cell) == ring.end()) ring.push_back(cell);
    };
    for (int s = 0; s <= 2 * near; ++s) {
        add(x - near, y + near - s);
        add(x + near, y - near + s);
        add(x - near + s, y + near);
        add(x + near - s, y - near);
    }
    return ring;
}

// ---- Finding cells

MergeBoardItem* MergeBoard::GetItem(int index) const {
    const Grid* grid = GetGridByIndex(index);
    return grid ? grid->board.Get() : nullptr;
}

Vec3 MergeBoard::GetGridPosition(int index) const {
    Node* view = GetGridTransform(index);
    return view ? view->Position() : Vec3{};
}

Node* MergeBoard::GetGridTransform(int index) const {
    MergeBoardItem* item = GetItem(index);
    return item ? &item->GetNode() : nullptr;
}

int MergeBoard::GetGridById(int id) const {
    return FindGrid([&](const Grid& grid) { return grid.state == 1 && grid.id == id; });
}

int MergeBoard::FindOneProductItem() const {
    return FindGrid([](const Grid& grid) { return grid.state == 1 && MergeConfigManager::IsCanProductItem(grid.id); });
}

int MergeBoard::GetOneBoxItem(MergeItemStatus state) const {
    return FindGrid([&](const Grid& grid) {
        const TableMergeItem* row = grid.state == static_cast<int>(state) ? RowOf(grid.id) : nullptr;
        return IsType(row, MergeItemType::box) && !row->active_cost.empty();
    });
}

int MergeBoard::GetOneBoxItemInActive() const {
    return FindGrid([&](const Grid& grid) {
        return grid.state == 1 && grid.board &&
               MergeManager::GetLeftActiveTime(grid.board->Record(), grid.board->Row()) > 0;
    });
}

std::vector<int> MergeBoard::GetGridsById(int id) const {
    std::vector<int> found;
    for (size_t i = 0; i < grids.size(); ++i)
        if (grids[i].id == id && (grids[i].state == 1 || grids[i].state == 3)) found.push_back(static_cast<int>(i));
    return found;
}

// ---- Arrivals

void MergeBoard::DoAnimation(int index, int oldIndex, RefreshItemSource source, Callback<> tweenEndCall) {
    Ref<MergeBoardItem> item = GetItem(index);
    auto fly = [&](int from, Callback<> end) {
        if (from < 0) return end();
        item->DoProductTween(IndexToPos(from), IndexToPos(index), std::move(end));
    };
    switch (source) {
        case RefreshItemSource::product: {
            MergeBoardItem* producer = GetItem(oldIndex);
            if (producer && EnergyTorrentModel::Instance().GetMultiply() > 1 &&
                MergeConfigManager::IsEnergyTorrentProduct(producer->Row()))
                item->PlayTrail();
            bool isWebbed = item->State() == MergeItemStatus::locked;
            return fly(oldIndex, {this, [item, isWebbed, end = std::move(tweenEndCall)] {
                                      if (isWebbed && item)
                                          MergeEffectManager::Instance().PlayBombEffect(item->GetNode());
                                      end();
                                  }});
        }
        case RefreshItemSource::mergeBubble: item->PlayBubbleAnimation("appear"); [[fallthrough]];
        case RefreshItemSource::timeProduct:
        case RefreshItemSource::exp: return fly(oldIndex, std::move(tweenEndCall));
        case RefreshItemSource::newGuide: return fly(activeIndex, std::move(tweenEndCall));
        case RefreshItemSource::mergeOk:
        case RefreshItemSource::mergeOk_omnipoten: {
            item->GetNode().SetLastSibling();
            After(
                item.Get(), PictureChange,
                [item, index, id = item->Id()] {
                    if (!item || item->Index() != index || item->Id() != id) return;
                    item->UpdateData();
                    item->PlayMergeEffect();
                },
                ClockKind::Real);
            item->PlayAnimator("hideAnim", std::move(tweenEndCall));
            return;
        }
        case RefreshItemSource::rewards:
            if (IsType(item->Row(), MergeItemType::box)) item->PlayHintEffect();
            break;
        default: break;
    }
    tweenEndCall();
}

void MergeBoard::SetAnimationsObjLastSibling() {
    for (const Ref<Node>& view : arriving)
        if (view) view->SetLastSibling();
}

void MergeBoard::StopAllTweenAnim() {
    for (const Grid& grid : grids)
        if (grid.board) grid.board->StopTweenAnim();
}

RoutineHandle MergeBoard::PlayTimeSpeedAnimation(int index) {
    return Start(this, TimeSpeedWave(index));
}

Routine MergeBoard::TimeSpeedWave(int index) {
    for (int ring = 1; ring <= boardWidth; ++ring) {
        for (int cell : FindNearGrid(index, ring))
            if (MergeBoardItem* item = GetItem(cell); item && cell != activeIndex)
                item->DoTimeSpeedUpTween(IndexToPos(index));
        co_await Seconds(0.05);
    }
}

void MergeBoard::PlaySpeedUp(int index) {
    if (MergeBoardItem* item = GetItem(index)) item->PlaySpeedUpAnimator(false);
}

void MergeBoard::PlayLeaving(int index) {
    MergeBoardItem* item = GetItem(index);
    Node* copy = item && dragLayer ? item->CloneIconNode() : nullptr;
    if (!copy) return;
    copy->SetParent(dragLayer.Get());
    copy->SetPosition(item->GetIconPosition());
    Tween::Scale(*copy, 0, 0.2f).SetEase(Ease::InBack);
    copy->DestroyAfter(0.2);
    MergeEffectManager::Instance().PlayEffect("cell-gone", item->GetIconPosition());
}

// ---- Selection

void MergeBoard::SelectFocus(int index, SelectOptions options) {
    bool isMergeAnim = options.motion == SelectOptions::Motion::Merged;
    selectIndex = index;
    if (const Grid* grid = GetGridByIndex(index)) {
        if (grid->id == -1) {
            focusLogic->Hide();
        } else {
            focusLogic->Focus(IndexToPos(index), MergeConfigManager::IsMaxLevel(grid->id));
            if (!Model().IsBox(index, boardId)) {
                if (options.motion != SelectOptions::Motion::None && !grid->isAnim && grid->board)
                    grid->board->PlayAnimator(isMergeAnim ? "object_shake" : "click");
                if (index != heardIndex && !isMergeAnim) {
                    AudioManager::PlaySound(SoundId::SelectItem);
                    heardIndex = index;
                }
            }
        }
        if (options.finishesGuide) {
            GuideSubSystem& guide = GuideSubSystem::Instance();
            if (!guide.isFinished(GuideTriggerPosition::ChoseItem))
                guide.FinishCurrent(GuideTargetType::ChoseItem, std::to_string(grid->id >= 1 ? grid->id : grid->oldId));
            guide.FinishCurrent(GuideTargetType::ChoseCdProduct);
            guide.FinishCurrent(GuideTargetType::ChoseBubbleProduct);
        }
        SendSelected(index);
    } else {
        focusLogic->Hide();
    }
    PlayTipsAnimation(index, 2.5f);
}

void MergeBoard::SendSelected(int index) const {
    const Grid* grid = GetGridByIndex(index);
    MergeEvent::MERGE_BORAD_SELECTED_GRID.Raise({boardId, index, grid ? grid->id : -1});
}

// ---- Producers, once a second

void MergeBoard::RefreshAllProduct() {
    const EventBoardRow* eventBoard = Registry<EventBoardRow>::Find(&EventBoardRow::board, boardId);
    bool isQuiet = !IsHolding() && !IsDigging() && mergeTipList.empty();
    for (int index = 0; index < static_cast<int>(grids.size()); ++index) {
        int id = grids[static_cast<size_t>(index)].id;
        const TableMergeItem* row = RowOf(id);
        if (!row) continue;
        MergeItemPtr producer = Model().GetBoardItem(index, boardId);
        size_t waiting = producer ? producer->productItems.Count() : 0;
        if (BoardRules::ReleaseTimedOutputs(boardId, index) > 0) {
            if (Model().GetBoardItem(index, boardId) != producer)
                MergeEffectManager::Instance().PlayBombEffect(IndexToPosition(index));
            if (MergeBoardItem* item = GetItem(index)) item->PlayAnimator("click");
            AudioManager::PlaySound(SoundId::EnergyArrives);
            RefreshOneProduct(index);
            if (index == selectIndex) SendSelected(index);
            FinishProduceGuide(id);
        } else if (producer && producer->productItems.Count() != waiting) {
            RefreshOneProduct(index);  // it has no room around it, and shows that it keeps an output
        }
        Model().RefreshMaxStoreCount(id, index, row, boardId);
        if (MergeBoardItem* item = eventBoard ? GetItem(index) : nullptr)
            item->UpdateHoeIconFx(isQuiet && eventBoard->event->HasHoe());
    }
}

}
