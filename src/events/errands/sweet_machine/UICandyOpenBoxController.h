#pragma once
#include <vector>

#include "events/kit/views/EventWindow.h"

namespace Game {

struct CandyBoxArgs {
    std::vector<int> sweets;        // their resources
    int look = 1;                   // the colour of the ball
    std::vector<Ref<Node>> places;  // on the cards, one for each sweet; its "Icon" shows when the sweet has landed
    Callback<> landed = {};         // All lie there, and the window has closed.
};

// The ball that has fallen out of the machine. It opens by itself, and a press sends the sweets to their cards.
class UICandyOpenBoxController : public EventWindow<CandyBoxArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void ClickUIMask() override {}
    void Collect();
    void Land(size_t sweet);

    size_t flying = 0;
};

}
