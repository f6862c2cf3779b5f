#pragma once
// The view of one item on a merge board: its picture, and all that lies over it or beside it in the cell. Boards take it
// from a pool, bind it to a cell and give it back. It looks after two clocks itself, its bubble's and its cool-down's.
//
// Looks and states stand in MergeBoardItem.cpp, what happens to it and how that moves in CellActions.cpp.
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"
#include "platform/time/Tween.h"

namespace Platform {
class Animator;
class Image;
class Slider;
}

namespace Game {

class MergeBoardItem : public Component {
public:
    // ---- Binding: board, item, state, cell, in this order

    void SetBoardId(MergeBoardEnum board);
    MergeBoardEnum BoardId() const;
    int Id() const { return _id; }
    void SetId(int id);
    MergeItemStatus State() const { return _state; }
    void SetState(MergeItemStatus state) { _state = state; }
    int Index() const { return _index; }
    void SetIndex(int index);
    const TableMergeItem* Row() const { return tableMergeItem; }
    const MergeItemPtr& Record() const { return storageMergeItem; }
    Vec3 orgLocalPosition;  // where it rests on the board

    // ---- Looks

    void UpdateData(bool isInitImages);  // everything
    void RefreshAllStatus();             // bubble, output, cool-down, star; starts its clocks anew
    void RefreshOutPutStatus();
    void SetOutputActive(bool active);
    void RefreshSlider();         // what it has eaten
    void RefreshHamsterBubble();  // what it wants to eat
    void SetCdStatus(bool on);
    bool IsInProductCD();
    bool CanUpdate() const;
    void UpdateIconImage(int id);  // another item's picture; -1: its own
    void SetTapImageStatus();
    void SetTapImageActive(bool active);
    void UpdateImageColor();
    void SetMergeStatus(bool on);  // something can be dropped on it
    void SetTaskStatus(bool status, bool bgStatus);  // an order wants it; it has all it wants
    void SetDailyTaskStatus(bool on);
    void SetOrderTaskStatus(bool on);
    void SetGarageCleanupStatus(bool on);
    void UpdateHoeSlider();  // of the boards with mines
    void UpdateHoeSixSlider();
    void UpdateHoeIconFx(bool show);
    void UpdateHoeIconFxSix(bool show);
    void BubbleBreak();  // now
    void Reset();

    // ---- What happens to it

    void DoUseItem(int index);
    void SpliteItem();  // into two of the level below
    void OnSellItem();

    // ---- Motion

    // A state of its animation from the beginning. With the refresh, the output shows anew when it is over.
    void PlayAnimator(const std::string& name, bool isRefreshStatus = false);
    void PlayBubbleAnimation(const std::string& name);
    void EnableAnimator(bool on);
    void PlayTweenAnim(Vec3 dir);  // leans that way, again and again
    void StopTweenAnim();
    void DoProductTween(Vec3 oldPos, Vec3 newPos, int source, std::function<void()> done);
    void DoTimeSpeedUpTween(Vec3 pos);
    void PlaySpeedUpAnimator(bool rv, std::function<void()> done = {});
    void PlayBoxBreakAnimator();
    void PlayHoeAnimator(std::function<void()> done);
    void PlayHoeSixAnimator(std::function<void()> done);
    static void DelayCall(std::function<void()> done);
    void PlayMergeEffect();
    void PlayRemoveEffect();
    void PlayHintEffect();
    void PlaySmoke();
    void PlayEatMergeAni();
    void PlayPowerAnimator();
    void PlayTrail();
    void PlayComboEf(int effectNum);
    Node* CloneIconNode() const;  // without a parent
    Vec3 GetIconPosition() const;

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override;

private:
    MergeBoardEnum _boardId = MergeBoardEnum::Main;
    bool _boardIdSetFlag = false;
    int _id = -1, _index = -1;
    MergeItemStatus _state = MergeItemStatus::box;
    const TableMergeItem* tableMergeItem = nullptr;
    MergeItemPtr storageMergeItem;
};

}
