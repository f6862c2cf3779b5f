#pragma once
// Items that act on the cell they are dropped on: tools that raise, copy, split or speed up, food for eat-buildings.
// And mines, which are broken by tapping.
//
// The three tools and the speed-up ask the player first. On a yes, Use does it if everything still fits.
#include <vector>

#include "game/merge/model/MergeTypes.h"
#include "game/merge/rules/Drop.h"
#include "game/merge/rules/Merging.h"
#include "game/merge/rules/Producing.h"

namespace Game::BoardRules {

Drop DropOmnipotent(MergeBoardEnum board, int held, int cell);
Drop DropMagicWand(MergeBoardEnum board, int held, int cell);
Drop DropSplit(MergeBoardEnum board, int held, int cell);
Drop DropSpeedUp(MergeBoardEnum board, int held, int cell);
Drop DropFood(MergeBoardEnum board, int held, int cell);
Drop DropOnClosed(MergeBoardEnum board, int held, int cell);  // only a broom on a cobweb does something

// A doll cannot be picked up or pushed aside while its event is closed.
bool IsRestingDoll(const TableMergeItem* row);
// Returns whether the last item `feedId` on the board has yet to eat that food.
bool CanFeedFood(MergeBoardEnum board, int feedId, int foodId);

// False, and no use is taken, when it no longer fits. Raising is a merge and tells what it set off.
bool Use(Drop asked, MergeBoardEnum board, int tool, int cell, Merged* merged = nullptr);

// Whether the tool would do something there: for the mark on the cell under the finger.
bool IsRaisable(const MergeItemPtr& item);  // by the universal tool; the magic wand copies the same items
bool IsSplittable(const MergeItemPtr& item);
bool HasTimerToSpeedUp(MergeBoardEnum board, int cell);

// Into two of the level below; the other lands in the nearest free cell.
bool SplitItem(MergeBoardEnum board, int cell);

// One blow: what it gives lies on the board or waits in its event, and the next layer shows or the way is free.
struct MineHit {
    Tap result = Tap::None;        // NoEnergy: the player has no hoe
    std::vector<int> queued = {};  // the outputs that found no free cell
};
MineHit HitMine(MergeBoardEnum board, int cell);

}
