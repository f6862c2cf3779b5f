#pragma once
// What the rules of an event need of its sheets. If one of them is broken, all sheets are refused, with one line in the
// log that names the sheet, the row and the column.
//
//   void Check(Game::SheetCheck& check) {
//       check.HasRows(Levels);
//       check.Counted(Levels, &Level::Id);                             // 1, 2, 3, ...
//       check.Rising(Levels, &Level::Score);                           // along with them
//       check.Rewards(Levels, &Level::RewardId, &Level::RewardNum);
//   }
//
// Nothing is repaired. Only two things are no slip: rows in another order than the rules need are sorted, and a reward
// that only a later version knows is left out. That an id stands in its sheet only once is checked by itself.
#include <algorithm>
#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "config/Table.h"
#include "events/kit/packs/PackRows.h"
#include "platform/core/Format.h"
#include "platform/time/Durations.h"

namespace Game {

class SheetCheck {
public:
    // Returns the first slip, or nothing. `Check` is the list of needs above; a class without rules has none.
    template <class Sheets>
    static std::string FindSlip(Sheets& sheets) {
        SheetCheck check(&sheets, Platform::fieldType<Sheets>.fields());
        if constexpr (requires { sheets.Check(check); }) sheets.Check(check);
        check.IdsStandOnce();
        return check.slip;
    }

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
    // Each column is a number, or a list of them.
    template <class Row, class... Columns>
    void AboveZero(const Config::Table<Row>& sheet, Columns... columns) {
        (Each(sheet, columns, "above 0", [columns](const Row& row) { return IsAboveZero(std::invoke(columns, row)); }),
         ...);
    }
    // The column is the length of a phase. Nobody waits longer than a month.
    template <class Row, class Column>
    void Minutes(const Config::Table<Row>& sheet, Column length) {
        Lasts(sheet, length, MinuteMs);
    }
    template <class Row, class Column>
    void Hours(const Config::Table<Row>& sheet, Column length) {
        Lasts(sheet, length, HourMs);
    }
    template <class... Rows>
    void HasRows(const Config::Table<Rows>&... sheets) {
        (RefuseUnless(!sheets.IsEmpty(), &sheets, "has no rows"), ...);
    }
    template <class Row>
    void HasRow(const Config::Table<Row>& sheet, int id) {
        RefuseUnless(sheet.Find(id), &sheet, Format("has no row {0}", id));
    }
    // `test` takes the whole row. `what` follows "has no".
    template <class Row, class Test>
    void Has(const Config::Table<Row>& sheet, std::string_view what, Test test) {
        RefuseUnless(std::ranges::any_of(sheet, test), &sheet, Format("has no {0}", what));
    }

    // --- The order of the rows
    //
    // The first of these sorts the sheet by its number; those behind it go along. Columns after the number tell rows
    // apart that have nothing to do with each other, such as those for different groups of players.

    template <class Row, class Column, class... Groups>
    void Sorted(Config::Table<Row>& sheet, Column number, Groups... groups) {
        InOrder(sheet, Steps::OrSame, 0, number, groups...);
    }
    template <class Row, class Column, class... Groups>
    void Rising(Config::Table<Row>& sheet, Column number, Groups... groups) {
        InOrder(sheet, Steps::Up, 0, number, groups...);
    }
    // 1, 2, 3, and so on, or from another number.
    template <int first = 1, class Row, class Column, class... Groups>
    void Counted(Config::Table<Row>& sheet, Column number, Groups... groups) {
        InOrder(sheet, Steps::ByOne, first, number, groups...);
    }

    // --- Lists and other sheets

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
    // Each thing has a weight of 0 or more, and something can be drawn.
    template <class Row, class Column, class Other>
    void Weights(const Config::Table<Row>& sheet, Column weights, Other things) {
        Each(sheet, weights, "a weight for each thing",
             [=](const Row& row) { return AreWeights(std::invoke(weights, row), std::invoke(things, row).size()); });
    }
    static bool AreWeights(const Config::Ints& weights, size_t things);
    // The column has the id, or a list of ids, of rows in another sheet.
    template <class Row, class Column, class Other>
    void Names(const Config::Table<Row>& sheet, Column column, const Config::Table<Other>& others) {
        auto isThere = [&others](int id) { return others.Find(id) != nullptr; };
        Each(sheet, column, "what another sheet has",
             [=](const Row& row) { return std::ranges::all_of(NumbersIn(std::invoke(column, row)), isThere); });
    }
    // The numbers of this column, or in its lists, stand there only once, or once for each group.
    template <class Row, class Column, class... Groups>
    void Once(const Config::Table<Row>& sheet, Column column, Groups... groups) {
        if (sizeof...(groups) > 0 && !sheet.IsEmpty())
            NoteGroups(&sheet, &sheet[0], Platform::fieldType<Row>, &std::invoke(column, sheet[0]));
        std::set<std::pair<std::vector<Config::Ints>, int>> known;
        Each(sheet, column, "there only once", [&](const Row& row) {
            const std::vector<Config::Ints> group{NumbersIn(std::invoke(groups, row))...};
            return std::ranges::all_of(NumbersIn(std::invoke(column, row)),
                                       [&](int number) { return known.emplace(group, number).second; });
        });
    }

    // --- Rewards

    // They and their counts stand in two columns. A row may have none.
    template <class Row, class Ids, class Counts>
    void Rewards(Config::Table<Row>& sheet, Ids ids, Counts counts) {
        for (Row& row : sheet.Edit()) PackRows::LeaveOutUnknown(row.*ids, row.*counts);
        Each(sheet, counts, "a number above 0 for each reward",
             [&](const Row& row) { return PackRows::HaveCounts(row.*ids, row.*counts); });
    }
    // The same for a single reward. Without one, both numbers are 0.
    template <class Row, class Id, class Count>
    void Reward(Config::Table<Row>& sheet, Id id, Count count) {
        for (Row& row : sheet.Edit())
            if (!PackRows::IsKnown(row.*id)) row.*id = row.*count = 0;
        Each(sheet, count, "above 0", [&](const Row& row) { return row.*id == 0 || row.*count > 0; });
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
    SheetCheck(const void* sheets, const Platform::FieldList& fields) : sheets(sheets), fields(fields) {}

    template <class Row, class Column>
    void Lasts(const Config::Table<Row>& sheet, Column length, int64_t unit) {
        Each(sheet, length, "0 to 31 days long", [=](const Row& row) {
            const auto ms = static_cast<int64_t>(std::invoke(length, row)) * unit;
            return ms >= 0 && ms <= 31 * DayMs;
        });
    }
    static bool IsAboveZero(double number) { return number > 0; }
    static bool IsAboveZero(const Config::Ints& numbers) {
        return std::ranges::all_of(numbers, [](int number) { return number > 0; });
    }
    static Config::Ints NumbersIn(int number) { return {number}; }
    static const Config::Ints& NumbersIn(const Config::Ints& numbers) { return numbers; }

    enum class Steps { OrSame, Up, ByOne };
    struct Place {
        std::vector<Config::Ints> group;
        int number = 0;
    };
    template <class Row, class Column, class... Groups>
    void InOrder(Config::Table<Row>& sheet, Steps steps, int first, Column column, Groups... groups) {
        if (!slip.empty() || sheet.IsEmpty()) return;
        std::vector<Place> places;
        for (const Row& row : sheet)
            places.push_back({{NumbersIn(std::invoke(groups, row))...}, std::invoke(column, row)});
        if (sorted.insert(&sheet).second) {
            std::vector<Row> rows;
            for (size_t from : Sort(places)) rows.push_back(sheet[from]);
            if (!rows.empty()) sheet.Edit() = std::move(rows);
        }
        if (sizeof...(groups) > 0)
            NoteGroups(&sheet, &sheet[0], Platform::fieldType<Row>, &std::invoke(column, sheet[0]));
        Each(sheet, column, NeedOf(steps),
             [&](const Row& row) { return Follows(places, static_cast<size_t>(&row - sheet.begin()), steps, first); });
    }
    // Returns which row comes to each place, or nothing if all are there already.
    static std::vector<size_t> Sort(std::vector<Place>& places);
    static bool Follows(const std::vector<Place>& places, size_t place, Steps steps, int first);
    static std::string_view NeedOf(Steps steps);

    void NoteGroups(const void* sheet, const void* row, const Platform::FieldType& type, const void* cell);
    void IdsStandOnce();
    void Refuse(const void* sheet, const void* row, const Platform::FieldType& type, const void* cell,
                std::string_view need);
    void RefuseUnless(bool isSound, const void* sheet, std::string_view why);

    const void* sheets;
    const Platform::FieldList& fields;
    std::set<const void*> sorted, groupedIds;  // sheets; in the second, each group has ids of its own
    std::string slip;
};

}
