#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

// Returns the names of the pop-ups that may open at a moment of play, the most important first.
const std::vector<std::string_view>& PopUpOrder(AutoPopUpUIQueue::AutoType moment);
// Whether an event can be joined only through this pop-up: no icon leads there.
bool IsOnlyWayIn(std::string_view popUp);
// Returns the paths of the windows that the queue waits for after that pop-up has opened.
std::vector<std::string> PopUpWindows(std::string_view popUp);

}
