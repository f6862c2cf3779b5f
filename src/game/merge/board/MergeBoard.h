#pragma once
// One merge board on screen: a view for each item, kept in step with MergeManager, and the player's hands on it. It never
// writes cells itself but asks the model, whose events come back to it inside the write. So every call into the model may
// have changed cells and views here: look them up anew afterwards.
//
// The node it sits on has a child "Main" with "Content" (the cells), "FullShield" (catches touches), "DragLayer" and
// "Focus". Event boards derive from it, say which board they are and answer what happens on it.
//
// The rules stand in one source file each: MergeBoard (cells, arrivals, selection), BoardTouch (press, drag, drop),
// BoardMerging, BoardTools, BoardProducing, BoardHints.
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "game/merge/model/MainBoardView.h"
#include "game/merge/model/MergeManager.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"
#include "platform/time/Tween.h"

namespace Game {

class BaseEvent;
class FocusLogic;
class MergeBoardItem;

class MergeBoard : public Component, public MainBoardView {
public:
    // What a cell shows.
    struct Grid {
        int id = -1;              // -1: empty
        Ref<MergeBoardItem> board;  // the item's view
        int oldId = -1;           // the last item that lay here
        int state = -1;           // a MergeItemStatus, as last taken over from the model
        double cd = 0;            // until then (game time) it can neither be picked up nor dropped on
        int xIndex = -1, yIndex = -1, index = -1;
        bool isProduct = false;
        bool isAnim = false;  // something is arriving
        bool canTip() const { return state == 0 || state == 1 || state == 3; }
    };
    using GridPtr = std::shared_ptr<Grid>;
    using GridList = std::vector<GridPtr>;

    // Views for all boards, made while the game is loading.
    static void InitPool();

    // ---- Cells

    MergeBoardEnum BoardId() const { return _boardID; }
    void SetBoardID(MergeBoardEnum id) { _boardID = id; }
    Node* Content() const { return mContent.Get(); }
    Vec2 GridSize() const { return gridSize; }
    const GridList& Grids() const { return grids; }
    int SelectIndex() const { return _selectIndex; }
    int ActiveIndex() const { return activeIndex; }  // the held cell, -1 without one

    void InitGrids(int number);
    void RefreshInitGrids() override;
    void RefreshGrid(int index, int id, int state, bool autoTips, RefreshItemSource source, int oldIndex, int oldId);
    void RefreshGridState(int index);  // what orders want of it
    void RefreshGridsStatus();
    void RefreshGridsImage();
    void RefreshOneProduct(int index);

    // A cell is an index from the lower left; places are those of the cells' parent, or of the world.
    Vec3 IndexToPos(int index) const;
    Vec3 IndexToPosition(int index) const;
    int PosToIndex(Vec3 pos) const;  // -1 beside the board
    int FindSameIndex(Vec3 pos, int index) const;  // the cell that a held item drops on: kindly one of its own kind
    bool IsInArea(int x, int y) const { return x >= 0 && x < boardWidth && y >= 0 && y < boardHeight; }
    bool IsIndexValid(int index) const { return index >= 0 && index < static_cast<int>(grids.size()); }
    std::vector<int> FindNearGrid(int index, int near) const;  // the ring at that distance

    Grid* GetGridByIndex(int index) const { return IsIndexValid(index) ? grids[static_cast<size_t>(index)].get() : nullptr; }
    MergeBoardItem* GetItem(int index) const;  // the view in a cell
    Vec3 GetGridPosition(int index) const;     // of that view, in the world
    Node* GetGridTransform(int index) const;
    int GetGridIndex(const Grid* grid) const;
    Grid* GetGridById(int id) const;
    GridList GetGridsById(int id) const;
    Grid* FindOneProductItem(int& index) const;
    Grid* GetOneBoxItem(int& index) const;
    Grid* GetOneBoxItemActive(int& index) const;
    Grid* GetOneBoxItemInActive(int& index) const;
    bool CanFeedFood(int feedId, int foodId) const;

    // ---- Selection and arrivals

    void SelectFocus(int index, bool isMergeAnim, bool isPlayAnim, bool isFinishGuide);
    void SendSelected(int index) const;  // the selected cell's item has changed: whoever shows it looks again
    void DoAnimation(int index, int oldIndex, RefreshItemSource source, std::function<void()> tweenEndCall);
    void SetAnimationsObjLastSibling();
    void StopAllTweenAnim();
    RoutineHandle PlayTimeSpeedAnimation(int index);

    // ---- The player's hands

    void LockBoard();  // no touch reaches the board
    void UnLockBoard();
    void AddEventObject(Node* rect);  // a place beside the board that items can be dropped on
    Node* GetEventObject(Vec2 screenPoint) const;
    void RestoreInput() override;

    bool IsBox() const;         // the held cell is closed
    bool IsGridUnlock() const;  // the held item can be moved
    void SetMergeStatus(int index, bool on);
    void MoveHome(int index);
    void Swap(int src, int target);

    // ---- Merging

    void Merge(int index, int id, int oldId, int productCount, RefreshItemSource source, int extraProduct);
    bool TryOpenBoxes(int index);
    bool OpenBox(int index);
    bool MergeToProdcutBubble(int index, int id, int oldId);
    bool MergeToProdcutExp(int index, int id, int oldId);
    int GetBoxProductCount(int a, int b) const;
    int GetMergeItemLeftProductCount(int a, int b) const;

    // ---- Producing

    bool OperateItem(int index, RefreshItemSource source);
    void ProductOneItem(int oldIndex, int newIndex, int id, bool isDeath, RefreshItemSource source, MergeItemStatus state, bool isFreeTimeProduct);
    void TimeProductItem(int index, const TableMergeItem* row);
    void FreeTimeProductItem(int index);
    static bool IsEndSpecialItem(int id, int count);

    // ---- Hints

    enum class AutoTipType : int { None = -1, Web, Unlock, Product, Count };
    void AutoTips(bool isRestore);
    const GridList& CalculateAutoTip(bool isAddMergeTips, bool filterTask, bool keepTwo, int targetId);  // read it at once
    void PlayTipsAnimation(int index, float delay);
    void CancelTip(int index, bool force);
    void PauseTip(int index);
    void ResetMergeTipsAnim();
    void StartChoseMergeItemGuide();
    bool EatBuildingTipsAnim();
    const GridList& FindCanEatFoods(const Grid* eat);
    GridList mergeTipList;  // the two cells that lean together

    // ---- For the model, of the main board

    Vec3 CellPosition(int index) const override { return GetGridPosition(index); }
    void PlaySpeedUp(int index) override;
    void PlayLeaving(int index) override;

    // ---- For event boards

    virtual void InitBoardId() { SetBoardID(MergeBoardEnum::Main); }
    virtual void OnUseItem(int /*index*/, int /*id*/) {}
    virtual void OnNewItem(int /*index*/, int /*oldIndex*/, int /*id*/, int /*oldId*/, RefreshItemSource /*source*/) {}
    // A merge may drop something of the event: the row of what it dropped.
    virtual const TableMergeItem* MergeToProductActivity(int /*index*/, const TableMergeItem* /*newConfig*/, const TableMergeItem* /*oldConfig*/) {
        return nullptr;
    }
    virtual void AddSiblingTransform(Node* /*node*/) {}
    virtual void DelSiblingTransform(Node* /*node*/) {}
    virtual void UpdateSibling(bool /*isAdapt*/) {}

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void OnPause(bool paused) override;

private:
    class Shield;  // hands the shield's touches to the board
    using Procedure = bool (MergeBoard::*)(int index);

    // Cells.
    void OnUseItem(const BaseEvent& event);
    void OnNewItem(const BaseEvent& event);
    void OnRefresh(const BaseEvent& event);
    void OnSellItem(const BaseEvent& event);
    void RefreshBaseOrder(const BaseEvent& event);
    void RefreshEnergyTorrendState(const BaseEvent& event);
    void RefreshUnlimitedProductState(const BaseEvent& event);
    void RefreshAllProduct();
    void ReleaseView(Grid& grid);
    Routine TimeSpeedWave(int index);

    // Touches.
    void OnPointerDown(PointerEvent& event);
    void OnPointerUp(PointerEvent& event);
    void OnDrag(PointerEvent& event);
    void OnBeginDrag(PointerEvent& event);
    void OnEndDrag(PointerEvent& event);
    void OnHandle_PointerDown(const PointerEvent& event);
    void OnHandle_Drag(const PointerEvent& event);
    void OnHandle_PointerUp(const PointerEvent& event);
    Node* GetNextEventObject(const PointerEvent& event) const;
    void SwapBoardItemIndex(int a, int b);
    void SelectAfterDrop();

    // While an item is dragged, the first of these that has to do with it marks the cell or not.
    static const Procedure _procedureHint[];
    void MergeAnimator(int hover);
    bool CommonProcedureHint(int hover);
    bool ProcedureHint_SpeedUp(int hover);
    bool ProcedureHint_EatBuild(int hover);
    bool ProcedureHint_Broom(int hover);
    bool ProcedureHint_Split(int hover);
    bool ProcedureHint_Omnipotent(int hover);
    bool ProcedureHint_MagicWand(int hover);
    bool ProcedureHint_SameID(int hover);
    bool ProcedureHint_Default(int hover);
    bool CanSpeedUp(int index) const;  // it has a timer that a speed-up tool would shorten

    // A drop is taken by the first of these that answers true. They get the cell dropped on, -1 beside the board.
    static const Procedure _procedureHandle[];
    void ProcedureHandle(int index);
    bool Procedure_Guide(int index);
    bool Procedure_BoardOutside(int index);
    bool Procedure_OneClick(int index);
    bool Procedure_BoardSameGrid(int index);
    bool Procedure_GridCD(int index);
    bool Procedure_SameGridItem(int index);
    bool Procedure_Omnipotent(int index);
    bool Procedure_MagicWand(int index);
    bool Procedure_Split(int index);
    bool Procedure_LockAndNoBubble(int index);
    bool Procedure_LevelLimit(int index);
    bool Procedure_EatBuild(int index);
    bool Procedure_SpeedUp(int index);
    bool Procedure_Default(int index);

    // Hints.
    void AddAutoMap(const GridPtr& grid);
    void AddAutoGrid(const GridPtr& grid);
    void BuildAutoTips(bool filterTask, bool keepTwo, int targetId);
    const GridList* GetAutoGrids(const Grid& grid) const;
    Routine DelayPlayAnim(float delay);
    Routine DelayWorkGuideLogic();

    MergeBoardEnum _boardID = MergeBoardEnum::Main;
    Ref<Node> mContent, mFullShield, mDragLayer;
    Ref<FocusLogic> _focusLogic;
    Vec3 originalScale;
    Rect boardRect;
    Vec2 gridSize;
    int boardWidth = 0, boardHeight = 0;
    GridList grids;  // by cell
    std::vector<Ref<Node>> _doAnimationList;  // views that are arriving
    GridList canEatFoods;

    int _selectIndex = 0;
    int _playSoundIndex = 0;  // the cell whose selection was heard last
    double foucsTime = 1;

    // The press under way.
    std::vector<Ref<Node>> eventObjectList;
    std::optional<PointerEvent> _baseEventData;
    Ref<Node> _curPointerObject, _curDragObject;  // what it landed on below the shield, and what its drag goes to
    Vec3 _pointerDownPosition, _dragPosition;
    Tween _dragTweener;
    int activeIndex = -1;  // the held cell
    int _lastIndex = -1;   // the cell marked as the one to drop on
    int _focusIndex = 0;   // the cell to select after the drop
    bool _dragLock = true;  // until the finger has moved a fifth of a cell
    bool _isDraging = false;
    bool _isMerge = false;              // the drop merged
    bool _isOneClickProcessing = false;  // a mine is being broken

    // Hints.
    std::map<AutoTipType, GridList> autoTipMap;
    std::map<int, GridList> autoTipGrids;
    GridList TempAutoTipsItems;
    RoutineHandle _dealyAnim, _dealyGuide;
};

}
