#pragma once
// What a player can pay for on one cell: the end of its wait, the way out of its web or bubble. Seconds and price fall
// while it waits: ask for the offer anew before taking it.
#include "game/merge/model/MergeTypes.h"

namespace Game {

// What a cell waits for.
enum class SpeedUpType : int {
    active,       // a box opens
    product,      // a producer gets its charges back
    timeProduct,  // a producer that works by itself finishes something
};

struct CellOffer {
    enum Kind { None, SpeedUp, Unlock, OpenBubble, OpenBox } kind = None;
    SpeedUpType wait = SpeedUpType::active;
    int seconds = 0;   // that it still waits, also when nothing is offered, or that the bubble lives
    int gems = 0;      // now; the first bubble, box and rest are free
    int fullGems = 0;  // for the whole wait, or the bubble without its discount
    // It can be had for videos. Each ends a part of the wait; so many were watched of so many.
    bool forVideo = false;
    int videosWatched = 0, videosNeeded = 0;
};

namespace BoardRules {

CellOffer FindOffer(MergeBoardEnum board, int cell);

// The price is taken and the cell changed in one step. False, and nothing has changed, when the gems are missing.
bool Take(MergeBoardEnum board, int cell, const CellOffer& offer, bool byVideo);

// A box that opens by waiting has to be started, and only one runs at a time.
bool CanStartBox(MergeBoardEnum board, int cell);
bool StartBox(MergeBoardEnum board, int cell);  // returns false, and changes nothing, if it cannot be started

}
}
