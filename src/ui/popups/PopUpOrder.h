#pragma once
#include <span>
#include <string_view>

#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

// What may open by itself at a moment of play, most important first.
std::span<const std::string_view> PopUpOrder(AutoPopUpUIQueue::AutoType moment);

}
