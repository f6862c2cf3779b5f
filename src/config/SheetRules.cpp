#include "config/SheetRules.h"

#include <algorithm>
#include <string>

#include "platform/core/Log.h"

namespace Config::Detail {

// The longest rising sequence of each group. `ends` has the last row of the best sequence of each length so far, and
// `before` leads from a row back to the one that it follows.
std::vector<bool> FindRising(const std::vector<OrderedRow>& rows, bool mayStay) {
    constexpr auto none = static_cast<size_t>(-1);
    std::vector<bool> rises(rows.size());
    std::vector<size_t> ends, before(rows.size(), none);
    auto endGroup = [&] {
        for (size_t row = ends.empty() ? none : ends.back(); row != none; row = before[row]) rises[row] = true;
        ends.clear();
    };
    auto valueOf = [&rows](size_t row) { return rows[row].value; };
    for (size_t row = 0; row < rows.size(); ++row) {
        if (rows[row].beginsGroup) endGroup();
        const int value = rows[row].value;
        auto place = mayStay ? std::ranges::upper_bound(ends, value, {}, valueOf)
                             : std::ranges::lower_bound(ends, value, {}, valueOf);
        if (place != ends.begin()) before[row] = *(place - 1);
        if (place == ends.end())
            ends.push_back(row);
        else
            *place = row;
    }
    endGroup();
    return rises;
}

void LogCorrected(const void* row, const Platform::FieldType& type) {
    std::string text;
    Platform::AppendJson(text, row, type, {});
    Platform::Log::Warning("[tables] a row breaks the rules of its sheet and is corrected: {0}", text);
}

}
