#pragma once
#include <algorithm>
#include <initializer_list>
#include <utility>
#include <vector>

#include "config/Table.h"
#include "sdk/storage/StorageList.h"

namespace Game {

// The first of the named groups for which the sheet has rows. It may know fewer groups than there are: if it has none
// of these, the group of its first row counts.
template <class Row, class Column>
int GroupWithRows(const Config::Table<Row>& sheet, Column column, std::initializer_list<int> groups) {
    for (int group : groups)
        if (std::ranges::find(sheet, group, column) != sheet.end()) return group;
    return sheet.IsEmpty() ? 0 : sheet[0].*column;
}

// The rows for that group, in their order. Nothing, only if the sheet has no rows.
//
//   RowsOfGroup(Sheets().LevelList, &HouseLevel::PayLevelGroup, {group, 0})
template <class Row, class Column>
std::vector<const Row*> RowsOfGroup(const Config::Table<Row>& sheet, Column column, std::initializer_list<int> groups) {
    const int group = GroupWithRows(sheet, column, groups);
    return sheet.Where([&](const Row& row) { return row.*column == group; });
}

// The rows that a list of ids in another sheet names. One that is not there is passed over.
template <class Row>
std::vector<const Row*> RowsNamed(const Config::Table<Row>& sheet, const Config::Ints& ids) {
    std::vector<const Row*> rows;
    for (int id : ids)
        if (const Row* row = sheet.Find(id)) rows.push_back(row);
    return rows;
}

// For FollowSheets, with the ids of the rows that the player has taken. The built-in sheets count their rows from 1.
// Those that follow them in the middle of a run may have ids of their own. Each row then takes the place of the
// built-in one, so that nothing is paid twice.
template <class Row>
void FollowTaken(Sdk::StorageList<int>& taken, const Config::Table<Row>& sheet) {
    auto isBuiltIn = [&sheet](int id) { return id > 0 && std::cmp_less_equal(id, sheet.Count()); };
    if (std::ranges::any_of(sheet, isBuiltIn, &Row::Id)) return;
    for (size_t i = 0; i < taken.Count(); ++i)
        if (isBuiltIn(taken[i])) taken.Set(i, sheet[static_cast<size_t>(taken[i] - 1)].Id);
}

}
