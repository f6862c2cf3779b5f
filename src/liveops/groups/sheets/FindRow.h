#pragma once
// Searches of a sheet by one column, in sheet order.
#include <algorithm>

#include "config/Table.h"

namespace Game::Ad {

template <class Row>
const Row* FindRow(const Config::Table<Row>& sheet, Config::Field<int> Row::*column, int value) {
    const Row* found = std::ranges::find_if(sheet, [&](const Row& row) { return row.*column == value; });
    return found == sheet.end() ? nullptr : found;
}

template <class Row>
std::vector<const Row*> FindRows(const Config::Table<Row>& sheet, Config::Field<int> Row::*column, int value) {
    return sheet.Where([&](const Row& row) { return row.*column == value; });
}

inline bool Contains(const Config::Ints& list, int value) {
    return std::ranges::find(list, value) != list.end();
}

// An entry that a list is too short for reads as -1, which these sheets use for "none".
inline int Entry(const Config::Ints& list, size_t index) {
    return index < list.size() ? list[index] : -1;
}

}
