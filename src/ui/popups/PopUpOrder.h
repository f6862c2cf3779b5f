#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

// What may open by itself at a moment of play, most important first.
const std::vector<std::string_view>& PopUpOrder(AutoPopUpUIQueue::AutoType moment);
// Returns the paths of the windows that the queue waits for after that pop-up has opened.
std::vector<std::string> PopUpWindows(std::string_view popUp);

}
