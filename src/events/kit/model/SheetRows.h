#pragma once
#include <algorithm>
#include <initializer_list>
#include <vector>

#include "config/Table.h"

namespace Game {

// The first of the named groups for which the sheet has rows. A text may know fewer groups than there are: if it has
// none of these, the group of its first row counts.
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

}
