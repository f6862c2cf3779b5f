#pragma once
// What the rules of an event need of its sheets. A text that breaks one of them is refused whole, with one line in the
// log that names the sheet, the row and the column.
//
//   void Check(Game::SheetCheck& check) {
//       check.Rewards(Levels, &Level::RewardId, &Level::RewardNum);
//       check.Rising(Levels, &Level::Score);
//       check.Each(Levels, &Level::Score, "above 0", [](int score) { return score > 0; });
//   }
//
// Nothing is repaired. Only two things are no slip: rows in another order than the rules need are sorted, and a reward
// that only a later version knows is left out.
#include <algorithm>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "config/Table.h"
#include "events/kit/packs/PackRows.h"
#include "platform/core/Format.h"

namespace Game {

class SheetCheck {
public:
    template <class Sheets>
    explicit SheetCheck(const Sheets& sheets) : sheets(&sheets), fields(Platform::fieldType<Sheets>.fields()) {}

    const std::string& Slip() const { return slip; }  // the first one; behind it, nothing more is looked at

    // `holds` takes the column's value, or the whole row. `need` follows "is 5, not".
    template <class Row, class Column, class Test>
    void Each(const Config::Table<Row>& sheet, Column column, std::string_view need, Test holds) {
        if (!slip.empty()) return;
        auto isSound = [&](const Row& row) -> bool {
            if constexpr (std::is_invocable_v<Test, const Row&>)
                return std::invoke(holds, row);
            else
                return std::invoke(holds, std::invoke(column, row));
        };
        for (const Row& row : sheet)
            if (!isSound(row)) return Refuse(&sheet, &row, Platform::fieldType<Row>, &std::invoke(column, row), need);
    }
    template <class Row, class... Columns>
    void AboveZero(const Config::Table<Row>& sheet, Columns... columns) {
        (Each(sheet, columns, "above 0", [columns](const Row& row) { return std::invoke(columns, row) > 0; }), ...);
    }
    template <class... Rows>
    void HasRows(const Config::Table<Rows>&... sheets) {
        (RefuseUnless(!sheets.IsEmpty(), &sheets, "has no rows"), ...);
    }
    template <class Row>
    void HasRow(const Config::Table<Row>& sheet, int id) {
        RefuseUnless(sheet.Find(id), &sheet, Format("has no row {0}", id));
    }
    // Sorts the rows by the first column. All of these numbers rise from row to row.
    template <class Row, class First, class... Columns>
    void Rising(Config::Table<Row>& sheet, First first, Columns... others) {
        auto number = [first](const Row& row) -> int { return std::invoke(first, row); };
        Change(sheet, [&](std::vector<Row>& rows) {
            const bool isSorted = std::ranges::is_sorted(rows, {}, number);
            if (!isSorted) std::ranges::stable_sort(rows, {}, number);
            return !isSorted;
        });
        auto check = [&](auto column) {
            Each(sheet, column, "above that of the row before", [&sheet, column](const Row& row) {
                return &row == sheet.begin() || std::invoke(column, row) > std::invoke(column, *(&row - 1));
            });
        };
        check(first);
        (check(others), ...);
    }
    // The same for numbers without a gap, which are the places of the rows.
    template <class Row, class Column>
    void Counted(Config::Table<Row>& sheet, Column column, int first = 1) {
        Rising(sheet, column);
        Each(sheet, column, "the next number",
             [&](const Row& row) { return std::invoke(column, row) == first + (&row - sheet.begin()); });
    }
    // No two rows have the same number.
    template <class Row, class Column>
    void Once(const Config::Table<Row>& sheet, Column column) {
        std::set<int> known;
        Each(sheet, column, "there only once", [&known](int number) { return known.insert(number).second; });
    }
    // The column is a list of that length.
    template <class Row, class Column>
    void Entries(const Config::Table<Row>& sheet, Column list, size_t least, size_t most = SIZE_MAX) {
        const std::string need = most == SIZE_MAX ? Format("{0} or more", least) : Format("{0} to {1}", least, most);
        Each(sheet, list, need + " entries", [=](const Row& row) {
            const size_t entries = std::invoke(list, row).size();
            return entries >= least && entries <= most;
        });
    }
    // Two lists belong together, entry by entry.
    template <class Row, class Column, class Other>
    void Pairs(const Config::Table<Row>& sheet, Column list, Other other) {
        Each(sheet, list, "as long as the list that belongs to it",
             [=](const Row& row) { return std::invoke(list, row).size() == std::invoke(other, row).size(); });
    }
    // Weights are 0 or more, and something can be drawn. Things behind the last weight have none.
    template <class Row, class Column, class Other>
    void Weights(const Config::Table<Row>& sheet, Column weights, Other things) {
        Each(sheet, weights, "a draw",
             [=](const Row& row) { return AreWeights(std::invoke(weights, row), std::invoke(things, row).size()); });
    }
    static bool AreWeights(const Config::Ints& weights, size_t things);
    // The column has the id, or a list of ids, of rows in another sheet.
    template <class Row, class Column, class Other>
    void Names(const Config::Table<Row>& sheet, Column column, const Config::Table<Other>& others) {
        auto isThere = [&others](int id) { return others.Find(id) != nullptr; };
        Each(sheet, column, "what another sheet has", [=](const Row& row) {
            if constexpr (std::is_convertible_v<decltype(std::invoke(column, row)), int>)
                return isThere(std::invoke(column, row));
            else
                return std::ranges::all_of(std::invoke(column, row), isThere);
        });
    }

    // Rewards and their counts stand in two columns. A row may have none. `ownIds` have a meaning of their own.
    template <class Row, class Ids, class Counts>
    void Rewards(Config::Table<Row>& sheet, Ids ids, Counts counts, std::initializer_list<int> ownIds = {}) {
        Change(sheet, [&](std::vector<Row>& rows) {
            bool isChanged = false;
            for (Row& row : rows) isChanged |= PackRows::LeaveOutUnknown(row.*ids, row.*counts, ownIds);
            return isChanged;
        });
        Each(sheet, counts, "a number above 0 for each reward",
             [&](const Row& row) { return PackRows::HaveCounts(row.*ids, row.*counts); });
    }
    // The same for a single reward. Without one, both numbers are 0.
    template <class Row, class Id, class Count>
    void Reward(Config::Table<Row>& sheet, Id id, Count count) {
        auto isSound = [&](const Row& row) { return row.*id == 0 || PackRows::AreContents({row.*id}, {row.*count}); };
        Change(sheet, [&](std::vector<Row>& rows) {
            bool isChanged = false;
            for (Row& row : rows)
                if (!isSound(row) && row.*count > 0) row.*id = row.*count = 0, isChanged = true;
            return isChanged;
        });
        Each(sheet, count, "above 0", isSound);
    }
    // The same where each reward counts, since it is sold or has its place: there is one, and this version knows all.
    template <class Row, class Ids, class Counts>
    void Goods(const Config::Table<Row>& sheet, Ids ids, Counts counts) {
        Each(sheet, ids, "known rewards with a number each",
             [&](const Row& row) { return PackRows::AreContents(row.*ids, row.*counts); });
    }
    template <class Row, class Column>
    void ShopRows(const Config::Table<Row>& sheet, Column shopId, eProductType product) {
        Each(sheet, shopId, "a shop row of this event",
             [&](const Row& row) { return PackRows::IsShopRowOf(product, std::invoke(shopId, row)); });
    }

private:
    // The rows have just been read, so nobody else holds one.
    template <class Row, class Do>
    void Change(Config::Table<Row>& sheet, Do change) {
        std::vector<Row> rows(sheet.begin(), sheet.end());
        if (!slip.empty() || !change(rows)) return;
        *static_cast<std::vector<Row>*>(Platform::fieldType<Config::Table<Row>>.make(&sheet)) = std::move(rows);
    }
    void Refuse(const void* sheet, const void* row, const Platform::FieldType& type, const void* cell,
                std::string_view need);
    void RefuseUnless(bool isSound, const void* sheet, std::string_view why);

    const void* sheets;
    const Platform::FieldList& fields;
    std::string slip;
};

}
