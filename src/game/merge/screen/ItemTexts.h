#pragma once
#include <string>

#include "game/merge/model/MergeTypes.h"

namespace Game {

// What an item is for, in a sentence or two; empty when there is nothing to say.
std::string DescribeItem(const TableMergeItem& item);
// The same for the bar below the board, where a box names its minutes and a plain item what it merges into.
std::string DescribeSelectedItem(const TableMergeItem& item);

// Short enough to stand on an item: 04:12, or 1:05h.
std::string ShortTime(int seconds);

}
