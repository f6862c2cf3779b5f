#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "game/economy/ResData.h"

namespace Game::GiftItems {

// Reads a global value of the form "101,50;102,1000". An entry that is not two whole numbers keeps its place, empty.
std::vector<std::optional<ResData>> Configured(std::string_view key);

}
