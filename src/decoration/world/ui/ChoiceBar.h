#pragma once
// What the lane's and the rooms' choice of a look show alike.
#include "game/economy/ResData.h"

namespace Platform {
class Node;
}

namespace Game::ChoiceBar {

// Fills the group of up to two rewards, or hides it if there are none.
void ShowRewards(Node& group, const ResList& rewards);

// Fills the button that takes the look, except for its text. What the player owns costs nothing.
struct Price {
    int resource = 0, count = 0;
    bool isOwned = false;
};
void ShowPrice(Node& button, const Price& price);
void ShowCost(Node& row, const ResData& cost);  // on a bubble
void ShowPaid(Node& button);                    // a tick, from the payment until the bar has gone

}
