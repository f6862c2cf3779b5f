#pragma once
// Decides which tutorial step of the merge screen may start now, and what it points at. Every check looks at the
// board, the orders or an event, registers a target and asks GuideSubSystem to start a step. A check returns at once
// when its steps are finished, so it is safe and cheap to run at any time.
//
// MergeGuideLogic.cpp has the checks of the core game and MergeHintGuide.cpp the merge lesson.
#include <optional>
#include <string>
#include <utility>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "framework/Singleton.h"
#include "platform/time/Timers.h"
#include "tutorial/GuideTypes.h"

namespace Game {

class MergeBoard;
class MergeBoardItem;

class MergeGuideLogic : public Singleton<MergeGuideLogic> {
public:
    enum class Cause { Other, PointerUp };
    void CheckMergeGuide(Cause cause = Cause::Other);  // runs all checks, in the order below

    // --- The core game

    void CheckTriggerProduct();
    void CheckProduct();  // shows where the apple tree is, after the second and third order
    void CheckMergeFinish();
    void CheckProductFinish();
    void TriggerProductFinish(int cell);
    void CheckOrderNeedItem();
    void CheckOrderFinish();
    void ChoseBubbleProduct();
    void CheckGetReward();
    void ChoseCdProduct();
    void CheckChoseItemGuide();
    void CheckUnLockModule();
    void CheckUnLockStore();
    bool UnLockCheckUI() const;  // returns false while a window is open that a step must not interrupt
    bool CheckUnLockDecoTask();
    void EnergyTorrentLogic();
    void CheckSmallThings();  // tells who plays with a multiplier, once in a sitting, that no order can be finished so
    void CheckMergePackageGuide();
    void CheckBackHomeDecoNodeGuide();

    // --- For the checks of events, which join at BoardHooks::guideChecked

    static MergeBoard* BoardView();  // null before the merge screen exists
    static void PointAtCell(GuideTargetType type, int cell, std::string param = {});

private:
    using CellPair = std::pair<int, int>;

    static MergeBoard* TaughtBoard();  // that of the event window that is open, else that of the merge screen
    static void PointAtCell(const MergeBoard& board, GuideTargetType type, int cell, std::string param);
    // Drops the step when its cell is no longer what it speaks of. It comes again with the next one.
    void DropWhenOver(GuideTargetType step, int cell, bool (*lasts)(const MergeBoardItem&));

    bool TryProcessExistingMergeGuide(MergeBoard& board);
    std::optional<CellPair> TryGetCorrectTips(MergeBoard& board);
    std::optional<CellPair> TryFindTaskRequiredTips(MergeBoard& board);

    int guideGridIndex = -1;  // the cell that the producer step pointed at last
    int cdGridItem = -1;      // the cell of the resting producer that was chosen last
    TimerHandle pendingHint;
    OfPlayer<bool> hasToldOfSmallThings;
};

}

extern template class Framework::Singleton<Game::MergeGuideLogic>;
