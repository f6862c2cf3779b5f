#pragma once
#include <string_view>
#include <vector>

#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

// What may open by itself at a moment of play, most important first.
const std::vector<std::string_view>& PopUpOrder(AutoPopUpUIQueue::AutoType moment);

}
