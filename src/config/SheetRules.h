#pragma once
// Helpers for DropBadRows, so that a slip in one row of a server's sheet costs neither its neighbours nor a whole
// group.
#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <map>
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

// The row with this id, or else the one with the nearest id, which stands in for a row that is missing. Null only if
// there are no rows at all.
template <class Row>
const Row* FindNearest(const std::vector<const Row*>& rows, int id) {
    auto nearest = std::ranges::min_element(rows, {}, [id](const Row* row) { return std::abs(int64_t{row->Id} - id); });
    return nearest == rows.end() ? nullptr : *nearest;
}
template <class Row>
const Row* FindNearest(const Table<Row>& table, int id) {
    const Row* row = table.Find(id);
    return row ? row : FindNearest(table.Where([](const Row&) { return true; }), id);
}

// The player's group, or that of the first row if a new text has lost it. The run goes on in that one.
template <class Row>
int FindGroup(const Table<Row>& table, Field<int> Row::*groupOf, int group) {
    const bool isThere = std::ranges::count(table, group, groupOf) > 0;
    return isThere || table.IsEmpty() ? group : int{table.First()->*groupOf};
}

// Some settings stand in a single row. If nothing can be played with the server's, the built-in ones serve, but only
// for a run that has no text of its own yet: else that stays in use.
//
//   KeepSettings(*this, &CoinSpinConfigManager::Settings, [](const CoinSpinSetting& row) { return row.OpenTime > 0; })
template <class Sheets, class Row, class Test>
bool KeepSettings(Sheets& sheets, Table<Row> Sheets::*settings, Test isSound) {
    if ((sheets.*settings).Keep(isSound)) return true;
    const Sheets& inUse = Sheets::Instance();
    if (!inUse.ConfigFromRemote) sheets.*settings = inUse.*settings;
    return !(sheets.*settings).IsEmpty();
}

// Some rows make one whole, as the twelve fields of a wheel do: each group has those with the numbers from 1 to
// `count`. Where one is missing, the same one of another group stands in, or else its neighbour. A row without a place
// among them is left out, and so is a group of which most is missing.
template <class Row>
void FillGaps(Table<Row>& table, int count, Field<int> Row::*number, Field<int> Row::*group) {
    std::map<int, std::map<int, Row>> groups;
    table.Keep([&](const Row& row) {
        const int place = row.*number;
        return place >= 1 && place <= count && groups[row.*group].try_emplace(place, row).second;
    });
    auto isMostlyThere = [&](int id) { return 2 * std::ssize(groups[id]) > count; };
    table.Keep([&](const Row& row) { return isMostlyThere(row.*group); });

    std::vector<Row> next(table.begin(), table.end());
    for (const auto& [id, rows] : groups)
        for (int place = 1; isMostlyThere(id) && place <= count; ++place) {
            if (rows.contains(place)) continue;
            const auto& [at, neighbour] =
                *std::ranges::min_element(rows, {}, [place](const auto& row) { return std::abs(row.first - place); });
            auto twin = std::ranges::find(table, place, [number](const Row& row) { return int{row.*number}; });
            Row& row = next.emplace_back(twin == table.end() ? neighbour : *twin);
            row.Id = neighbour.Id + place - at;
            row.*number = place;
            row.*group = id;
            Detail::LogCorrected(&row, Platform::fieldType<Row>);
        }
    if (next.size() > table.Count()) table.Read(Platform::WriteJson(next));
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
