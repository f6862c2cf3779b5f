#pragma once
#include <string_view>
#include <vector>

#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

// Returns the names of the pop-ups that may open at a moment of play, the most important first.
const std::vector<std::string_view>& PopUpOrder(AutoPopUpUIQueue::AutoType moment);

}
