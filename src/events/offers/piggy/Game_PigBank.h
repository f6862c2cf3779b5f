#pragma once
#include "events/kit/views/EventIcon.h"

namespace Game {

// The pig in the order strip, with the gems that a purchase would bring. It is there while the bank can be bought.
class Game_PigBank : public EventIcon {
    void OnBound() override;
    void OnRefresh() override;
};

}
