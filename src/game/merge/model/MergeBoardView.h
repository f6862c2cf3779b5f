#pragma once
#include <vector>

#include "game/merge/model/MergeTypes.h"
#include "platform/core/Math.h"

namespace Game {

// What the model and the rules ask of the view of a board.
class MergeBoardView {
public:
    // Returns the view that was made last for the board, or null if it has none.
    static MergeBoardView* Of(MergeBoardEnum board);
    // Returns the cell's world position, or the origin if the board has no view.
    static Vec3 PositionOf(MergeBoardEnum board, int cell);

    MergeBoardView() { all.push_back(this); }
    MergeBoardView(const MergeBoardView&) = delete;
    virtual ~MergeBoardView() { std::erase(all, this); }

    virtual MergeBoardEnum BoardId() const { return MergeBoardEnum::Main; }
    virtual Vec3 CellPosition(int index) const = 0;  // in the world
    virtual void RefreshInitGrids() = 0;             // rebuilds all cells
    virtual void RestoreInput() = 0;                 // acts as if the finger had been lifted
    virtual void PlaySpeedUp(int index) = 0;
    // The item leaves this cell right after the call: the view may let a copy of it shrink and burst.
    virtual void PlayLeaving(int index) = 0;

private:
    static inline std::vector<MergeBoardView*> all;
};

}
