#pragma once
// The view of one item on a merge board: its picture, and all that lies over it or beside it in the cell. Boards take
// it from a pool, bind it to a cell and give it back. It looks after two clocks itself, its bubble's and its
// cool-down's.
//
// Looks and states stand in MergeBoardItem.cpp, how it moves in CellActions.cpp.
#include <memory>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"

namespace Game {

class CellParts;
enum class CoverPart : uint8_t;
namespace BoardRules {
enum class Burst;
}

class MergeBoardItem : public Component {
public:
    MergeBoardItem();
    ~MergeBoardItem() override;

    // ---- Binding: board, item, state, cell, in this order

    void SetBoardId(MergeBoardEnum board);
    MergeBoardEnum BoardId() const;
    int Id() const { return itemId; }
    void SetId(int id);
    MergeItemStatus State() const { return itemState; }
    void SetState(MergeItemStatus state) { itemState = state; }
    int Index() const { return cell; }
    void SetIndex(int index);
    const TableMergeItem* Row() const { return tableMergeItem; }
    const MergeItemPtr& Record() const { return storageMergeItem; }

    // ---- Looks

    void UpdateData();        // everything
    void RefreshAllStatus();  // bubble, output, cool-down, star; starts its clocks anew
    void RefreshOutPutStatus();
    void SetOutputActive(bool active);
    void RefreshSlider();         // what it has eaten
    void RefreshHamsterBubble();  // what it wants to eat
    void SetCdStatus(bool on);
    bool IsInProductCD() const;
    bool CanUpdate() const;
    void UpdateIconImage(int id);  // another item's picture; -1: its own
    void ShowOnly(int id);         // that picture, and nothing else until UpdateData
    void SetTapImageStatus();
    void SetTapImageActive(bool active);
    void UpdateImageColor();
    void SetMergeStatus(bool on);                    // something can be dropped on it
    void SetTaskStatus(bool status, bool bgStatus);  // an order wants it; it has all it wants
    void SetDailyTaskStatus(bool on);
    void SetOrderTaskStatus(bool on);
    void SetGarageCleanupStatus(bool on);
    void UpdateHoeSlider();           // how far a mine is broken
    void UpdateHoeIconFx(bool show);  // a tool is there to break it
    void BubbleBreak();               // now
    void Reset();

    // ---- Motion

    // A state of its animation from the beginning. When it is over, the item moves again as its state wants.
    void PlayAnimator(std::string_view name, Callback<> then = {});
    void PlayBubbleAnimation(std::string_view name);
    void EnableAnimator(bool on);
    void PlayTweenAnim(Vec3 dir);  // leans that way, again and again
    void StopTweenAnim();
    enum class Hold : uint8_t { None, Pressed, Lifted };  // a little smaller under the finger, larger in the hand
    void SetHold(Hold hold);
    void Knock();  // on a closed box
    void SlideTo(Vec3 place, float seconds, Callback<> done);
    void FinishFlight();  // it is there at once: somebody takes it
    void DoProductTween(Vec3 oldPos, Vec3 newPos, Callback<> done);
    void DoTimeSpeedUpTween(Vec3 pos);
    void PlaySpeedUpAnimator(bool rv, Callback<> done = {});
    void PlayBoxBreakAnimator();
    void PlayHoeAnimator(Callback<> done);  // a mine is hit
    static void DelayCall(Callback<> done);
    void PlayMergeEffect();
    void PlayRemoveEffect();
    void PlayHintEffect();
    void PlaySmoke();
    void PlayEatMergeAni();
    void PlayPowerAnimator();  // a ring around an energy item, as large as its level
    void Debug_ShowIcon();     // shows what a closed box holds
    void PlayTrail();          // while it flies
    void PlayComboEf(int effectNum);
    Node* CloneIconNode() const;  // without a parent
    Vec3 GetIconPosition() const;

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

private:
    bool IsBound() const;  // the record is still the one in the cell
    int SecondsToRest(float* progress = nullptr) const;
    void RefreshCdStatus();
    void RefreshBubbleStatus();
    void BurstBubble(BoardRules::Burst cause);
    void EndBurst(BoardRules::Burst cause);
    bool HasMines() const;
    void ShowFigure(bool on);
    void EndActing();
    void Rest(const char* state);  // once nothing else moves it
    void ShowCoverFor(CoverPart effect, float seconds, Callback<> done);

    MergeBoardEnum boardId = MergeBoardEnum::Main;
    bool hasBoardId = false;
    int itemId = -1, cell = -1;
    MergeItemStatus itemState = MergeItemStatus::box;
    const TableMergeItem* tableMergeItem = nullptr;
    MergeItemPtr storageMergeItem;
    bool isProductItem = false, isTimeProductItem = false, isEnergyProduct = false;

    std::unique_ptr<CellParts> parts;
    Ref<Node> figure;
    Vec3 iconPlace;
    RoutineHandle acting;  // until the state that was asked for is over
    Callback<> acted;      // called then
    const char* resting = "Normal";
    Tween hint, flight, lift;
    TimerHandle combo;
    bool hasShownWish = false;  // what it wants to eat was shown just now
};

}
