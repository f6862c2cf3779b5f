#pragma once
// Helpers for DropBadRows, so that a slip in one row of a server's sheet costs neither its neighbours nor a whole
// group.
#include <functional>
#include <type_traits>
#include <vector>

#include "config/Table.h"
#include "platform/data/Json.h"

namespace Config {

namespace Detail {
struct OrderedRow {
    int value = 0;
    bool beginsGroup = false;
};
// Tells which rows stay if as few as possible are left out.
std::vector<bool> FindRising(const std::vector<OrderedRow>& rows, bool mayStay);
void LogCorrected(const void* row, const Platform::FieldType& type);
}

enum class Rise { Always, OrStay };

// Leaves out as few rows as it takes for a number to rise from row to row, and returns whether any are left. Rows of a
// group stand together and rise by themselves.
//
//   KeepRising(Levels, &Level::Score);
template <class Row, class Value, class Group = int>
bool KeepRising(Table<Row>& table, Value valueOf, Rise rise = Rise::Always, Group groupOf = {}) {
    std::vector<Detail::OrderedRow> rows;
    for (const Row& row : table) {
        bool beginsGroup = false;
        if constexpr (std::is_invocable_v<Group, const Row&>)
            beginsGroup = !rows.empty() && std::invoke(groupOf, row) != std::invoke(groupOf, *(&row - 1));
        rows.push_back({std::invoke(valueOf, row), beginsGroup});
    }
    const std::vector<bool> rises = Detail::FindRising(rows, rise == Rise::OrStay);
    const Row* first = table.begin();
    return table.Keep([&](const Row& row) { return rises[static_cast<size_t>(&row - first)]; });
}

// Puts right what would otherwise cost a whole row. `correct` returns whether it has changed the row, which is then
// logged as it was.
template <class Row, class Correct>
void Mend(Table<Row>& table, Correct correct) {
    std::vector<Row> next(table.begin(), table.end());
    bool isChanged = false;
    for (size_t i = 0; i < next.size(); ++i) {
        if (!correct(next[i])) continue;
        Detail::LogCorrected(&table[i], Platform::fieldType<Row>);
        isChanged = true;
    }
    if (isChanged) table.Read(Platform::WriteJson(next));
}

}
