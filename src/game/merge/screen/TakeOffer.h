#pragma once

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Platform {
class Node;
}

namespace Game {

class MergeBoard;

// The player takes the offer that a cell has now (game/merge/rules/SpeedUp.h) and sees it happen on the board, or is
// led to the shop.
void TakeOffer(MergeBoard& board, int cell, bool byVideo);

// The bar's two buttons with a video on them; `selected` tells its cell, -1 without one. They come and go by
// themselves.
void BindVideoButtons(MergeBoard& board, Node& speedUp, Node& openBubble, Query<int> selected);

}
