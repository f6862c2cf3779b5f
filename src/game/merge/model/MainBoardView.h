#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Game {

// What the model asks of the main board's view while the merge screen is there. The view calls Show when it is ready;
// with its end it is forgotten.
class MainBoardView {
public:
    static MainBoardView* Get() { return shown; }
    void Show() { shown = this; }

    virtual Vec3 CellPosition(int index) const = 0;  // in the world
    virtual void RefreshInitGrids() = 0;             // all cells anew
    virtual void RestoreInput() = 0;                 // as if the finger had been lifted
    virtual void PlaySpeedUp(int index) = 0;
    // The item leaves this cell right after the call: the view may let a copy of it shrink and burst.
    virtual void PlayLeaving(int index) = 0;

protected:
    ~MainBoardView() {
        if (shown == this) shown = nullptr;
    }

private:
    static inline MainBoardView* shown = nullptr;
};

}
