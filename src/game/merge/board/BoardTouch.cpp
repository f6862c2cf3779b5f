// A press, what is dragged, and where it drops.
#include <algorithm>

#include "game/economy/ExperenceModel.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Tools.h"
#include "game/merge/screen/ToolWindow.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Image.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/TimeWords.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/dialogs/NoticeUIData.h"

namespace Game {

namespace {

constexpr float DragBegins = 0.2f;  // of a cell
constexpr float CatchUp = 0.1f;     // seconds until a picked item lies under the finger
constexpr float HomeTime = 0.3f;    // back to its cell
constexpr float MeetTime = 0.08f;   // two items that merge slide together

}

// Covers the whole screen: so the board hears all of a press, even when the finger leaves it.
class MergeBoard::Shield : public Component, public PointerDownReceiver, public PointerUpReceiver, public DragReceiver {
public:
    void OnPointerDown(PointerEvent& event) override {
        if (board) board->OnPointerDown(event);
    }
    void OnPointerUp(PointerEvent& event) override {
        if (board) board->OnPointerUp(event);
    }
    void OnBeginDrag(PointerEvent& event) override {
        if (board) board->OnBeginDrag(event);
    }
    void OnDrag(PointerEvent& event) override {
        if (board) board->OnDrag(event);
    }
    void OnEndDrag(PointerEvent& event) override {
        if (board) board->OnEndDrag(event);
    }
    Ref<MergeBoard> board;
};

void MergeBoard::TakeTouches() {
    fullShield->Attach<Shield>()->board = this;
}

void MergeBoard::LockBoard() {
    if (auto* image = fullShield ? fullShield->Get<Image>() : nullptr) image->catchesTouches = false;
}

void MergeBoard::UnLockBoard() {
    if (auto* image = fullShield ? fullShield->Get<Image>() : nullptr) image->catchesTouches = true;
}

void MergeBoard::AddEventObject(Node* rect) {
    if (rect) eventObjectList.push_back(rect);
}

Node* MergeBoard::GetEventObject(Vec2 screenPoint) const {
    auto found = std::ranges::find_if(eventObjectList, [&](const Ref<Node>& node) {
        return node && node->IsActive() && RectContainsScreenPoint(*node, screenPoint);
    });
    return found == eventObjectList.end() ? fullShield.Get() : found->Get();
}

// ---- The shield passes on what does not concern the board

Node* MergeBoard::GetNextEventObject(const PointerEvent& event) const {
    for (const Hit& hit : HitAll(event.position))
        if (hit.node != fullShield.Get()) return hit.node;
    return nullptr;
}

// While one finger taps an item, or presses what is not the board's, further ones change nothing.
void MergeBoard::OnPointerDown(PointerEvent& event) {
    const bool holdsItem = pressedNode == content && activeIndex != -1;
    if ((pressedNode && pressedNode != content) || (holdsItem && dragLock)) return;
    lastEvent = event;
    if (holdsItem) return OnHandle_Drag(event);  // a second finger takes the lifted item over
    pressedNode = GetNextEventObject(event);
    draggedNode = nullptr;  // it may have been another finger's
    if (!pressedNode) return;
    if (pressedNode == content)
        OnHandle_PointerDown(event);
    else
        SendUpwards(*pressedNode, PointerEventKind::Down, event);
}

// One finger holds the press. The others may still move and be lifted.
bool MergeBoard::IsOfPress(const PointerEvent& event) const {
    return pressedNode && lastEvent && lastEvent->pointer == event.pointer;
}

void MergeBoard::OnBeginDrag(PointerEvent& event) {
    if (draggedNode || !IsOfPress(event)) return;
    if (MergeBoardItem* held = GetItem(activeIndex)) {
        held->SetTaskStatus(/*status=*/false, /*bgStatus=*/false);
        held->SetGarageCleanupStatus(false);
    }
    lastEvent = event;
    draggedNode = pressedNode;
    if (draggedNode != content) SendUpwards(*draggedNode, PointerEventKind::BeginDrag, event);
}

void MergeBoard::OnDrag(PointerEvent& event) {
    if (!IsOfPress(event)) return;
    lastEvent = event;
    if (!draggedNode) return;
    if (draggedNode != content) {
        SendUpwards(*draggedNode, PointerEventKind::Drag, event);
        return;
    }
    OnHandle_Drag(event);
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.IsTargetTypeGuide(GuideTargetType::MergeItem) || guide.IsTargetTypeGuide(GuideTargetType::ProductBuild))
        guide.HideCurrent();
}

void MergeBoard::OnPointerUp(PointerEvent& event) {
    if (!IsOfPress(event)) return;
    SetMergeStatus(targetIndex, false);
    lastEvent.reset();
    Ref<Node> pressed = std::exchange(pressedNode, {});
    if (pressed && pressed == content) {
        UpdateSibling(/*isAdapt=*/true);
        OnHandle_PointerUp(event);
        if (boardId != MergeBoardEnum::Stimulate)
            MergeGuideLogic::Instance().CheckMergeGuide(MergeGuideLogic::Cause::PointerUp);
        GuideSubSystem::Instance().OnItemLetGo();
    } else if (pressed) {
        SendUpwards(*pressed, PointerEventKind::Up, event);
        Node* receiver = FindReceiver(pressed.Get(), PointerEventKind::Click);
        if (receiver && !draggedNode && FindReceiver(GetNextEventObject(event), PointerEventKind::Click) == receiver)
            SendTo(*receiver, PointerEventKind::Click, event);
    }
    targetIndex = -1;
}

// Comes after the release.
void MergeBoard::OnEndDrag(PointerEvent& event) {
    if (pressedNode || !draggedNode) return;
    if (draggedNode != content) SendUpwards(*draggedNode, PointerEventKind::EndDrag, event);
    draggedNode = nullptr;
}

void MergeBoard::RestoreInput() {
    if (!IsActiveAndEnabled() || !lastEvent) return;
    PointerEvent last = *lastEvent;
    OnPointerUp(last);
    OnEndDrag(last);
}

// The board is hidden while a finger is on it.
void MergeBoard::DropPress() {
    catchingUp.Kill();
    PutInPlace(activeIndex);
    SetMergeStatus(targetIndex, false);
    lastEvent.reset();
    pressedNode = draggedNode = nullptr;
    activeIndex = targetIndex = -1;
}

// ---- Picking up

int MergeBoard::IdAt(int index) const {
    MergeItemPtr item = Model().GetBoardItem(index, boardId);
    return item ? item->id.Get() : -1;
}

Vec3 MergeBoard::PlaceOf(const PointerEvent& event) const {
    return content->ToLocal(ScreenToWorld(event.position));
}

void MergeBoard::OnHandle_PointerDown(const PointerEvent& event) {
    pressPosition = PlaceOf(event);
    int index = PosToIndex(pressPosition);
    const Grid* grid = GetGridByIndex(index);
    if (!grid || grid->id == -1 || Clock::GameTime() < grid->cd || BoardRules::IsRestingDoll(RowOf(grid->id))) return;
    if (grid->state == static_cast<int>(MergeItemStatus::box)) return KnockAt(index);
    activeIndex = index;
    dragLock = true;
    if (MergeBoardItem* held = grid->board.Get()) {
        held->FinishFlight();
        held->SetHold(MergeBoardItem::Hold::Pressed);
        held->GetNode().SetLastSibling();
        held->RefreshHamsterBubble();
    }
    SetAnimationsObjLastSibling();
    CancelTip();
    BoardHooks::Instance().boardTouched.Raise(boardId);
}

// A closed box says how it opens.
void MergeBoard::KnockAt(int cell) {
    if (MergeBoardItem* box = GetItem(cell)) box->Knock();
    AudioManager::PlaySound("knock");
    MergePromptManager::Instance().ShowKey("ui_box_closed", IndexToPosition(cell), 1);
}

bool MergeBoard::IsBox() const {
    return MergeManager::IsBox(Model().GetBoardItem(activeIndex, boardId));
}

bool MergeBoard::IsGridUnlock() const {
    MergeItemPtr item = Model().GetBoardItem(activeIndex, boardId);
    return MergeManager::IsOpen(item) || MergeManager::IsBubble(item);
}

// ---- Dragging

// A thumb that taps slips a little, also over the edge of a cell.
bool MergeBoard::IsSlip(Vec3 finger) const {
    Vec3 way = finger - pressPosition;
    return std::abs(way.x) < DragBegins * gridSize.x && std::abs(way.y) < DragBegins * gridSize.y;
}

void MergeBoard::OnHandle_Drag(const PointerEvent& event) {
    if (activeIndex == -1) return;
    if (!IsGridUnlock()) {
        if (activeIndex != selectIndex && !IsBox()) SelectFocus(activeIndex);
        return;
    }
    MergeBoardItem* held = GetItem(activeIndex);
    if (!held || BoardRules::IsRestingDoll(held->Row()) || IsType(held->Row(), MergeItemType::Mine)) return;

    Vec3 finger = PlaceOf(event);
    if (dragLock) {
        if (IsSlip(finger)) return;
        dragLock = false;
        // The item catches up with the finger; from then on it lies under it in every frame.
        dragSlack = held->GetNode().LocalPosition() - finger;
        catchingUp = Tween::Float(1, 0, CatchUp, {this, [this, from = dragSlack](float share) {
                                                      if (activeIndex == -1) return;
                                                      dragSlack = from * share;
                                                      PlaceHeld();
                                                  }});
        Lift(*held);
    }
    dragPosition = finger;
    PlaceHeld();
    MergeEvent::MERGE_BOARD_DRAGIN.Raise(GetEventObject(event.position));
    MarkTarget(FindSameIndex(finger, activeIndex));
    if (selectIndex != -1) SelectFocus(-1);
}

// Above everything around the board, until it has come to rest.
void MergeBoard::Lift(MergeBoardItem& item) {
    const Canvas* sheet = GetNode().GetInParents<Canvas>();
    dragLayer->Require<Canvas>()->SetOrder(sheet ? sheet->Order() + 1 : 1);
    item.GetNode().SetParent(dragLayer.Get());
    item.SetHold(MergeBoardItem::Hold::Lifted);
}

void MergeBoard::PlaceHeld() {
    if (MergeBoardItem* held = GetItem(activeIndex)) held->GetNode().SetLocalPosition(dragPosition + dragSlack);
}

// ---- Marking the cell that a drop would act on

void MergeBoard::SetMergeStatus(int index, bool on) {
    MergeBoardItem* item = GetItem(index);
    if (!item) return;
    item->SetMergeStatus(on);
    if (on) item->GetNode().SetLastSibling();  // the held one comes above it
}

void MergeBoard::MarkTarget(int hover) {
    int target = hover != activeIndex && IsIndexValid(hover) && WouldAct(hover) ? hover : -1;
    if (target == targetIndex) return;
    SetMergeStatus(targetIndex, false);
    targetIndex = target;
    SetMergeStatus(target, true);
}

bool MergeBoard::WouldAct(int hover) const {
    MergeItemPtr held = Model().GetBoardItem(activeIndex, boardId), below = Model().GetBoardItem(hover, boardId);
    const TableMergeItem* row = RowOf(below);
    if (!row || MergeManager::IsBubble(held) || MergeManager::IsBubble(below)) return false;
    if (IsType(RowOf(held), MergeItemType::SpeedUp) && held->id != below->id)
        return BoardRules::HasTimerToSpeedUp(boardId, hover);
    if (IsType(row, MergeItemType::eatBuild)) {
        const std::vector<int>* food = MergeManager::GetProduceCost(row);
        return food && std::ranges::find(*food, held->id.Get()) != food->end() &&
               !MergeManager::IsBuildEat(below, held->id);
    }
    if (held->id == below->id) return MergeManager::IsCanMerge(held, below);
    if (IsType(RowOf(held), MergeItemType::broom)) return Is(below, MergeItemStatus::locked);
    if (MergeConfigManager::IsSplit(held->id)) return BoardRules::IsSplittable(below);
    if (MergeConfigManager::IsOmnipoten(held->id)) return BoardRules::IsRaisable(below) && row->next_level > 0;
    return MergeConfigManager::IsMagicWand(held->id) && BoardRules::IsRaisable(below);
}

// ---- Dropping

void MergeBoard::OnHandle_PointerUp(const PointerEvent& event) {
    hasMerged = false;
    catchingUp.Kill();
    dragSlack = {};
    if (activeIndex == -1) return;
    if (!dragLock) PlaceHeld();
    Vec3 finger = PlaceOf(event);
    int drop = targetIndex >= 0 ? targetIndex : FindSameIndex(finger, activeIndex);
    // What was not lifted can only be tapped.
    if (dragLock) drop = IsSlip(finger) || PosToIndex(finger) == activeIndex ? activeIndex : -1;
    Node* below = GetEventObject(event.position);
    MergeEvent::MERGE_BOARD_POINTERUP.Raise(below);  // whoever lies there may take the item now

    if (IdAt(activeIndex) == -1) {
        if (IdAt(selectIndex) == -1) {
            activeIndex = -1;
            AutoTips();
            return MergeEvent::MERGE_BORAD_SELECTED_GRID.Raise({.board = boardId});  // the bar shows nothing
        }
        activeIndex = drop = selectIndex;
    } else if (below != content.Get() && below != fullShield.Get()) {
        drop = -1;
    }
    focusIndex = activeIndex;

    MergeBoardItem* held = GetItem(activeIndex);
    if (held && dragLock) held->SetHold(MergeBoardItem::Hold::None);
    Ref<Node> twin = held && !dragLock ? held->CloneIconNode() : nullptr;
    if (twin) {
        twin->SetParent(dragLayer.Get());
        twin->SetPosition(held->GetIconPosition());
    }
    Merged merged;
    Drop outcome = Resolve(drop, merged);
    Settle(outcome, drop, merged);
    MeetTwin(twin.Get());

    if (activeIndex != -1) SelectAfterDrop();
    RefreshGridState(focusIndex);
    activeIndex = -1;
    AutoTips();
}

// The rules in their order; the first one that the drop concerns decides.
Drop MergeBoard::Resolve(int cell, Merged& merged) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    bool isTaughtHere = boardId == Model().MergeBoardID1() && guide.MergeStartIndex() >= 1;
    // The hand shows one way, but the other one merges the same pair.
    bool isReversed = activeIndex == guide.MergeEndIndex() && cell == guide.MergeStartIndex();
    if (isTaughtHere && cell != guide.MergeEndIndex() && !isReversed) return Drop::Home;
    if (cell < 0) return Drop::Home;
    if (cell == activeIndex) return dragLock ? TapHeld(cell) : Drop::Home;
    // An item that is still flying to the cell from outside the board has no view there yet.
    const Grid& target = grids[static_cast<size_t>(cell)];
    if (Clock::GameTime() < target.cd || target.id != IdAt(cell)) return Drop::Home;
    if (Drop same = BoardRules::DropOnSame(boardId, activeIndex, cell, merged); same != Drop::Pass) return same;
    for (auto rule : {BoardRules::DropOmnipotent, BoardRules::DropMagicWand, BoardRules::DropSplit})
        if (Drop tool = rule(boardId, activeIndex, cell); tool != Drop::Pass) return tool;

    if (Drop closed = BoardRules::DropOnClosed(boardId, activeIndex, cell); closed != Drop::Pass) {
        if (closed == Drop::Done && GetItem(cell)) GetItem(cell)->PlayAnimator("Lock_Open");
        return closed;
    }
    if (ExperenceModel::Instance().GetLevel() <= 1) return Drop::Home;  // first merging, later tidying up
    for (auto rule : {BoardRules::DropFood, BoardRules::DropSpeedUp})
        if (Drop use = rule(boardId, activeIndex, cell); use != Drop::Pass) return use;
    return Drop::Move;
}

void MergeBoard::Settle(Drop drop, int cell, const Merged& merged) {
    switch (drop) {
        case Drop::Pass:
        case Drop::Move: {
            const Grid& target = grids[static_cast<size_t>(cell)];
            // What is still on its way there keeps its place, and mines never move.
            bool isTaken = target.isAnim || target.state == static_cast<int>(MergeItemStatus::hidden) ||
                           IsType(RowOf(target.id), MergeItemType::Mine) ||
                           IsType(RowOf(HeldId()), MergeItemType::Mine);
            if (isTaken || !IsGridUnlock()) return MoveHome(activeIndex);
            focusIndex = cell;
            return Swap(activeIndex, cell);
        }
        case Drop::NoRoom: MergePromptManager::Instance().ShowTextPrompt(IndexToPosition(cell), 1); [[fallthrough]];
        case Drop::Home:
            if (!dragLock) MoveHome(activeIndex);  // what was only tapped has not left its cell
            return;
        case Drop::Done:
            focusIndex = cell;
            // It was food.
            if (MergeBoardItem* item = cell == activeIndex ? nullptr : GetItem(cell);
                item && IsType(item->Row(), MergeItemType::eatBuild))
                item->PlayEatMergeAni();
            return;
        case Drop::Merged:
            hasMerged = true;
            focusIndex = cell;
            return ShowMerged(merged);
        default: focusIndex = cell; return Ask(drop, activeIndex, cell);
    }
}

void MergeBoard::SelectAfterDrop() {
    using enum SelectOptions::Motion;
    if (IsGridUnlock() || IdAt(activeIndex) == -1 || (dragLock && !IsBox()))
        SelectFocus(focusIndex, {.motion = hasMerged ? Merged : Click, .finishesGuide = dragLock});
}

// ---- What came of it

// The held item slides into the one that it merged with.
void MergeBoard::MeetTwin(Node* twin) {
    if (!twin) return;
    if (!hasMerged) return twin->DestroyNow();
    Tween::Move(*twin, IndexToPosition(focusIndex), MeetTime).OnEnd({twin, &Node::Destroy});
}

void MergeBoard::ShowMerged(const Merged& merged) {
    ShakeManager::ShakeLight();
    int level = MergeConfigManager::GetItemLevel(merged.id);
    AudioManager::PlaySound("sfx_ui_merge_tone_" + (level < 8 ? std::to_string(level) : "max"));
    if (merged.bubble >= 0 || merged.drop >= 0) FinishProduceGuide(merged.id);
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::MergeItem, std::to_string(merged.oldId));
}

void MergeBoard::ShowOpened(int cell) {
    MergeBoardItem* item = GetItem(cell);
    item->RefreshAllStatus();
    item->PlayBoxBreakAnimator();
    if (Clock::RealTime() > crackedAt) AudioManager::PlaySound("crack", 0.6f);  // once for all that open together
    crackedAt = Clock::RealTime();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BOARDGIRD_UNLOCK, std::to_string(cell),
                                            std::to_string(item->Id()));
}

// The player says whether the tool is worth it. Meanwhile it lies where it was dropped.
void MergeBoard::Ask(Drop question, int tool, int cell) {
    auto answer = [this, question, tool, cell](bool yes) {
        Merged merged;
        if (yes && BoardRules::Use(question, boardId, tool, cell, &merged)) ShowToolUse(question, cell, merged);
        MoveHome(tool);  // if it is still there
        SelectFocus(IdAt(tool) == -1 ? cell : tool, {.motion = SelectOptions::Motion::None});
    };
    if (question != Drop::AskSpeedUp) return OpenToolWindow(question, IdAt(cell), IdAt(tool), {this, answer});
    const TableMergeItem *hourglass = RowOf(IdAt(tool)), *producer = RowOf(IdAt(cell));
    CommonUtils::OpenCommonConfirmWindow(
        {.TitleString = Localized(hourglass->name_key),
         .DescString = Format(Localized("ui_booster_desc"), Localized(producer->name_key),
                              TimeUtils::GetTimeString(hourglass->booster_factor * 60)),
         .OKCallback = {this, [answer] { answer(true); }},
         .OKButtonText = Localized("question_use"),
         .HasCancelButton = true,
         .CancelCallback = {this, [answer] { answer(false); }},
         .CancelButtonText = Localized("question_keep"),
         .ToolPicture = MergeConfigManager::mergeIcon(hourglass->image),
         .TargetPicture = MergeConfigManager::mergeIcon(producer->image)});
}

void MergeBoard::ShowToolUse(Drop question, int cell, const Merged& merged) {
    if (question == Drop::AskRaise) return ShowMerged(merged);
    if (question == Drop::AskSplit) AudioManager::PlaySound("sfx_ui_split");
    if (question != Drop::AskSpeedUp) return;
    AudioManager::PlaySound(SoundId::SpeedUp);
    if (MergeBoardItem* item = GetItem(cell)) item->PlaySpeedUpAnimator(false);
}

// ---- Moving

void MergeBoard::MoveHome(int index) {
    MergeBoardItem* item = GetItem(index);
    if (!item) return;
    item->SlideTo(IndexToPos(index), HomeTime, {item, [content = content, view = &item->GetNode()] {
                                                    if (view->Parent() != content.Get()) view->SetParent(content.Get());
                                                }});
    item->SetHold(MergeBoardItem::Hold::None);
    item->SetMergeStatus(false);
    grids[static_cast<size_t>(index)].cd = Clock::GameTime() + HomeTime;
}

void MergeBoard::Swap(int src, int target) {
    if (!IsIndexValid(src) || !IsIndexValid(target)) return;
    Model().SwapBoardItem(src, target, boardId);
    std::swap(grids[static_cast<size_t>(src)], grids[static_cast<size_t>(target)]);
    for (int index : {src, target})
        if (MergeBoardItem* item = GetItem(index)) item->SetIndex(index);
    MoveHome(src);  // what lay there, below the moved one
    MoveHome(target);
}

}
