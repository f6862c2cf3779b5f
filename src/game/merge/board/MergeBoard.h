#pragma once
// One merge board on screen: a view for each item, kept in step with MergeManager, and the player's hands on it. It
// never writes cells itself but asks the model, whose events come back to it inside the write. So every call into the
// model may have changed cells and views here: look them up anew afterwards.
//
// The node it sits on has a child "Main" with "Content" (the cells), "FullShield" (catches touches), "DragLayer" and
// "Focus". An event board derives from it, says which board it is and shows what happens on it; its rules are an
// EventBoard (model/BoardHooks.h).
//
// MergeBoard.cpp holds cells, arrivals and selection, BoardTouch.cpp presses, drags and drops, BoardTaps.cpp what a
// tap sets off, and BoardHints.cpp what the board points out. What a drop or tap leads to is decided by the rules in
// game/merge/rules.
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "game/merge/model/MainBoardView.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/model/MergeManager.h"
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"
#include "platform/time/Tween.h"

namespace Game {

class FocusLogic;
class MergeBoardItem;
enum class Drop;
enum class Tap;
struct Merged;

struct SelectOptions {
    enum class Motion { None, Click, Merged };
    Motion motion = Motion::Click;  // a merged item is selected without a sound
    bool finishesGuide = false;     // the player chose the cell, which ends a tutorial step that asks for it
};

class MergeBoard : public Component, public MainBoardView {
public:
    // What a cell shows.
    struct Grid {
        int id = -1;                // -1: empty
        Ref<MergeBoardItem> board;  // the item's view
        int oldId = -1;             // the last item that lay here
        int state = -1;             // a MergeItemStatus, as last taken over from the model
        double cd = 0;              // until then (game time) it can neither be picked up nor dropped on
        bool isAnim = false;        // something is arriving
    };

    // Views for all boards, made while the game is loading.
    static void InitPool();

    // ---- Cells

    static MergeBoard* Of(MergeBoardEnum board);  // null if the board has no view
    MergeBoardEnum BoardId() const override { return boardId; }
    void SetBoardID(MergeBoardEnum id) { boardId = id; }
    Node* Content() const { return content.Get(); }
    Vec2 GridSize() const { return gridSize; }
    const std::vector<Grid>& Grids() const { return grids; }
    int SelectIndex() const { return selectIndex; }
    int ActiveIndex() const { return activeIndex; }  // the held cell, -1 without one
    bool IsHolding() const { return activeIndex >= 0; }
    bool IsPressed() const { return IsHolding() && pressedNode; }  // no longer while the item drops

    void InitGrids(int number);
    void RefreshInitGrids() override;
    void RefreshGrid(const CellChange& change);  // brings the cell in line with the model
    void RefreshGridState(int index);            // what orders want of it
    void RefreshBaseOrder();                     // of all
    void RefreshGridsStatus();
    void RefreshGridsImage();
    void RefreshOneProduct(int index);

    // A cell is an index from the lower left; places are those of the cells' parent, or of the world.
    Vec3 IndexToPos(int index) const;
    Vec3 IndexToPosition(int index) const;
    int PosToIndex(Vec3 pos) const;                // -1 beside the board
    int FindSameIndex(Vec3 pos, int index) const;  // the cell that a held item drops on: kindly one of its own kind
    bool IsInArea(int x, int y) const { return x >= 0 && x < boardWidth && y >= 0 && y < boardHeight; }
    bool IsIndexValid(int index) const { return index >= 0 && index < static_cast<int>(grids.size()); }
    std::vector<int> FindNearGrid(int index, int near) const;  // the ring at that distance

    const Grid* GetGridByIndex(int index) const {
        return IsIndexValid(index) ? &grids[static_cast<size_t>(index)] : nullptr;
    }
    MergeBoardItem* GetItem(int index) const;  // the view in a cell
    Vec3 GetGridPosition(int index) const;     // of that view, in the world
    Node* GetGridTransform(int index) const;
    // The first cell that holds such an item; -1 without one.
    int GetGridById(int id) const;  // open
    int FindOneProductItem() const;
    int GetOneBoxItem(MergeItemStatus state) const;  // one that must be activated
    int GetOneBoxItemInActive() const;               // one that is being activated
    std::vector<int> GetGridsById(int id) const;     // all usable ones

    // ---- Selection and arrivals

    void SelectFocus(int index, SelectOptions options = {});  // -1 clears the selection
    void SendSelected(int index) const;  // the selected cell's item has changed: whoever shows it looks again
    void DoAnimation(int index, int oldIndex, RefreshItemSource source, Callback<> tweenEndCall);
    void SetAnimationsObjLastSibling();
    void StopAllTweenAnim();
    RoutineHandle PlayTimeSpeedAnimation(int index);

    // ---- The player's hands

    void LockBoard();  // no touch reaches the board
    void UnLockBoard();
    void AddEventObject(Node* rect);  // a place beside the board that items can be dropped on
    Node* GetEventObject(Vec2 screenPoint) const;
    void RestoreInput() override;
    bool IsDigging() const { return dig.has_value(); }  // a hit on a mine is being shown

    bool IsBox() const;         // the held cell is closed
    bool IsGridUnlock() const;  // the held item can be moved
    void SetMergeStatus(int index, bool on);
    void MoveHome(int index);
    void Swap(int src, int target);

    // ---- Hints: two cells that lean together until something is picked up

    const std::vector<int>& MergeTipList() const { return mergeTipList; }
    void AutoTips();             // finds a pair, or keeps the one that is shown
    bool EatBuildingTipsAnim();  // shows an eat-building and something that it would like
    void ShowTip(int first, int second, float delay);
    void CancelTip();
    void PauseTip(int index);                        // stops the motion but keeps the pair, if the cell is one of them
    void PlayTipsAnimation(int index, float delay);  // restarts the motion if the cell is one of them, or -1

    // ---- For the model

    Vec3 CellPosition(int index) const override { return IndexToPosition(index); }
    void PlaySpeedUp(int index) override;
    void PlayLeaving(int index) override;

    // ---- For event boards

    virtual void InitBoardId() { SetBoardID(MergeBoardEnum::Main); }
    virtual void OnUseItem(int /*index*/, int /*id*/) {}
    virtual void OnNewItem(int /*index*/, int /*oldIndex*/, int /*id*/, int /*oldId*/, RefreshItemSource /*source*/) {}
    // Shows how an output of a mine flies to the event's queue, which holds it already.
    virtual void FlyItemToUnSet(int /*id*/, Vec3 /*from*/, Callback<> landed) { landed(); }
    // A board with views of its own among the cells can keep their drawing order with these. An item's view is added
    // when it begins to arrive and deleted when it has arrived.
    virtual void AddSiblingTransform(Node& /*view*/) {}
    virtual void DelSiblingTransform(Node& /*view*/) {}
    virtual void UpdateSibling(bool /*isAdapt*/) {}  // false right after the grid was built

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void OnPause(bool paused) override;

private:
    class Shield;  // hands the shield's touches to the board

    // Cells.
    void HearUse(MergeBoardEnum board, int cell, int itemId);
    void HearNew(const CellChange& change);
    void HearRefresh(const CellChange& change);
    void HearSale(MergeBoardEnum board, int cell);
    void RefreshEnergyTorrentState();
    void RefreshUnlimitedProductState();
    void RefreshAllProduct();
    void ReleaseView(Grid& grid);
    void ChangeState(int index, int state);  // of the item that it shows already
    void TakeView(int index);
    void Arrive(int index, int oldIndex, RefreshItemSource source);
    void EndArrival(MergeBoardItem& item);
    void PutInPlace(int index);  // at once
    Routine TimeSpeedWave(int index);
    template <class Test>
    int FindGrid(Test&& test) const {
        auto found = std::find_if(grids.begin(), grids.end(), test);
        return found == grids.end() ? -1 : static_cast<int>(found - grids.begin());
    }

    // Touches.
    void TakeTouches();
    void OnPointerDown(PointerEvent& event);
    void OnPointerUp(PointerEvent& event);
    void OnDrag(PointerEvent& event);
    void OnBeginDrag(PointerEvent& event);
    void OnEndDrag(PointerEvent& event);
    bool IsOfPress(const PointerEvent& event) const;
    void OnHandle_PointerDown(const PointerEvent& event);
    void OnHandle_Drag(const PointerEvent& event);
    void OnHandle_PointerUp(const PointerEvent& event);
    Node* GetNextEventObject(const PointerEvent& event) const;
    Vec3 PlaceOf(const PointerEvent& event) const;  // among the cells
    bool IsSlip(Vec3 finger) const;
    void PlaceHeld();
    void Lift(MergeBoardItem& item);
    void DropPress();
    void MeetTwin(Node* twin);
    void SelectAfterDrop();
    int IdAt(int index) const;
    int HeldId() const { return IdAt(activeIndex); }

    void MarkTarget(int hover);      // the cell that a drop would act on
    bool WouldAct(int hover) const;  // the held item, dropped there

    Drop Resolve(int cell, Merged& merged);  // -1 beside the board
    void Settle(Drop drop, int cell, const Merged& merged);
    void Ask(Drop question, int tool, int cell);
    void ShowToolUse(Drop question, int cell, const Merged& merged);
    void ShowMerged(const Merged& merged);
    void ShowOpened(int cell);  // it was a box
    void KnockAt(int cell);

    // Taps.
    Drop TapHeld(int cell);
    void ShowTap(Tap tap, int cell);
    void TellOfNoRoom(Vec3 place);
    void FinishProduceGuide(int producerId);
    void AskForEnergy();
    void DoUseItem(int cell);
    void FlyUnlimitedEnergy(Vec3 from);
    Drop HitMine(int cell);
    Routine ShowDig(float seconds);
    void ShowDigOutputs();
    void FinishDig();

    // Hints.
    bool IsHinted(int index) const;
    bool IsTipWanted() const;
    void StopLeaning();
    Routine Lean(float delay);
    void StartChoseMergeItemGuide();
    Routine AskGuide();

    MergeBoardEnum boardId = MergeBoardEnum::Main;
    Ref<Node> content, fullShield, dragLayer;
    Ref<FocusLogic> focusLogic;
    Rect boardRect;
    Vec2 gridSize;
    int boardWidth = 0, boardHeight = 0;
    std::vector<Grid> grids;          // by cell
    std::vector<Ref<Node>> arriving;  // views

    bool isBuilding = false;  // the hint waits until all cells are there

    int selectIndex = -1;
    double crackedAt = 0;  // real time: a box was heard to open
    int heardIndex = 0;    // the cell whose selection was heard last
    int tapsWithoutRoom = 0;

    // The press under way.
    std::vector<Ref<Node>> eventObjectList;
    std::optional<PointerEvent> lastEvent;
    Ref<Node> pressedNode, draggedNode;  // what it landed on below the shield, and what its drag goes to
    Vec3 pressPosition, dragPosition;
    Vec3 dragSlack;  // how far the held item still is from the finger
    Tween catchingUp;
    int activeIndex = -1;    // the held cell
    int targetIndex = -1;    // the cell marked as the one to drop on
    int focusIndex = 0;      // the cell to select after the drop
    bool dragLock = true;    // until the finger has moved a fifth of a cell
    bool hasMerged = false;  // the drop merged

    // A hit on a mine changes the model at once. The view holds those changes back and shows them as the hoe strikes.
    struct Dig {
        int cell = -1;
        bool isRecording = true;
        std::vector<CellChange> outputs = {}, rest = {};
        std::vector<int> queued = {};
    };
    std::optional<Dig> dig;
    RoutineHandle digging;

    std::vector<int> mergeTipList;  // none or two cells
    RoutineHandle leaning, askingGuide;
};

}
