#pragma once
// What the lane's and the rooms' choice of a look show alike.
#include "game/economy/ResData.h"

namespace Platform {
class Node;
}

namespace Game::ChoiceBar {

// Fills the group of up to two rewards, or hides it if there are none.
void ShowRewards(Node& group, const ResList& rewards);

// Fills the button that takes the look, except for its text. A price of 0 is not shown.
void ShowPrice(Node& button, const ResData& price);
void ShowCost(Node& row, const ResData& cost);  // on a bubble
void ShowPaid(Node& button);                    // a tick, from the payment until the bar has gone

}
