#pragma once
// Shows gifts in slots that have an "Icon" and a "Text", such as <GiftItem>.
#include <optional>
#include <string_view>
#include <vector>

#include "game/economy/ResData.h"

namespace Platform {
class Node;
}

namespace Game::GiftItems {

// Reads a global value of the form "101,50;102,1000". An entry that is not two whole numbers keeps its place, empty.
std::vector<std::optional<ResData>> Configured(std::string_view key);

void Fill(const Node& slot, const ResData& res);
// Replaces the copies of a hidden template in its row, and shrinks the row if they are many.
void Show(Node& itemTemplate, const ResList& rewards);

}
