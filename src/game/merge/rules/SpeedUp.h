#pragma once
// What a player can pay for on one cell: an end to its wait, a way out of its web or bubble. The bar of the selected item
// shows the offer, whose seconds and price fall while it waits, and takes it:
//
//   CellOffer offer = BoardRules::FindOffer(board, cell);
//   if (offer.kind != CellOffer::None) price->SetText(std::to_string(offer.gems));
//   ...
//   TakeOffer(*mergeBoard, cell, false);
#include <functional>

#include "game/merge/model/MergeTypes.h"

namespace Platform {
class Node;
}

namespace Game {

class MergeBoard;

// The three waits.
enum class SpeedUpType : int { active, product, timeProduct };

struct CellOffer {
    enum Kind { None, SpeedUp, Unlock, OpenBubble, OpenBox } kind = None;
    SpeedUpType wait = SpeedUpType::active;  // the one that a speed-up ends
    int seconds = 0;                         // that it still lasts
    int gems = 0;                            // the price now; lessons are free
    int fullGems = 0;                        // without the bubble's discount, or of a whole wait
    // One video ends a part of the wait; so many have been watched of those that end all of it.
    bool forVideo = false;
    int videosWatched = 0, videosNeeded = 0;
};

namespace BoardRules {

CellOffer FindOffer(MergeBoardEnum board, int cell);

// Pays and changes the cell in one step. False, and nothing has changed, when the player lacks the gems or the cell has
// no such offer.
bool Take(MergeBoardEnum board, int cell, const CellOffer& offer, bool byVideo);

}

// Takes the offer that the cell has now, and shows it on the board. Without enough gems the shop opens.
void TakeOffer(MergeBoard& board, int cell, bool byVideo);

// The two video buttons of the bar. `selected` tells its cell, -1 without one.
void BindVideoButtons(MergeBoard& board, Node& speedUp, Node& openBubble, std::function<int()> selected);

}
