#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

// Returns the names of the pop-ups that may open at a moment of play, the most important first.
const std::vector<std::string_view>& PopUpOrder(AutoPopUpUIQueue::AutoType moment);
// Returns the names of those through which alone an event can be joined: no icon leads there.
std::span<const std::string_view> WaysIn();

}
