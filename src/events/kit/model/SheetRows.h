#pragma once
#include <initializer_list>
#include <vector>

#include "config/Table.h"

namespace Game {

// The rows for one group of players, in their order. A text may know fewer groups than there are: then the rows of the
// next group that is named here count, or else those of the first one in the sheet. Nothing, only if it has no rows.
//
//   RowsOfGroup(Sheets().LevelList, &HouseLevel::PayLevelGroup, {group, 0})
template <class Row, class Column>
std::vector<const Row*> RowsOfGroup(const Config::Table<Row>& sheet, Column column, std::initializer_list<int> groups) {
    auto of = [&](int group) { return sheet.Where([&](const Row& row) { return row.*column == group; }); };
    for (int group : groups)
        if (std::vector<const Row*> rows = of(group); !rows.empty()) return rows;
    return sheet.IsEmpty() ? std::vector<const Row*>() : of(sheet[0].*column);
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
