#pragma once
#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Math.h"

namespace Game {

// What the model asks of the main board's view. Find returns null while there is no merge screen.
class MainBoardView : public Replaceable<MainBoardView> {
public:
    virtual Vec3 CellPosition(int index) const = 0;  // in the world
    virtual void RefreshInitGrids() = 0;             // rebuilds all cells
    virtual void RestoreInput() = 0;                 // as if the finger had been lifted
    virtual void PlaySpeedUp(int index) = 0;
    // The item leaves this cell right after the call: the view may let a copy of it shrink and burst.
    virtual void PlayLeaving(int index) = 0;
};

}
