#include "assetbuilder/Sheet.h"

#include <algorithm>
#include <utility>

#include "assetbuilder/Problems.h"

namespace {

std::pair<std::string, std::string> Cut(const std::string& text, char at) {
    size_t place = text.find(at);
    if (place == text.npos) return {text, ""};
    return {text.substr(0, place), text.substr(place + 1)};
}

}

Sheet Sheet::Read(const std::string& file, std::string_view text, Problems& problems) {
    Sheet sheet;
    sheet.file = file;
    for (int line = 1; !text.empty(); ++line) {
        size_t end = text.find('\n');
        std::string_view rest = text.substr(0, end);
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
        if (!rest.empty() && rest.back() == '\r') rest.remove_suffix(1);
        if (rest.empty() || rest[0] == '#') continue;

        Row row{line};
        for (size_t tab; (tab = rest.find('\t')) != rest.npos; rest.remove_prefix(tab + 1))
            row.cells.emplace_back(rest.substr(0, tab));
        row.cells.emplace_back(rest);

        if (sheet.columns.empty()) {
            for (const std::string& head : row.cells) {
                auto [name, kind] = Cut(head, ':');
                auto [type, detail] = Cut(kind, '=');
                sheet.columns.push_back(name);
                sheet.types.push_back(type);
                sheet.details.push_back(detail);
            }
            for (size_t i = 0; i < sheet.columns.size(); ++i)
                if (sheet.Column(sheet.columns[i]) != static_cast<int>(i))
                    problems.Add(file, line, "column '" + sheet.columns[i] + "' is there twice");
            continue;
        }
        if (row.cells.size() > sheet.columns.size())
            problems.Add(file, line,
                         "has " + std::to_string(row.cells.size()) + " cells, but there are only " +
                             std::to_string(sheet.columns.size()) + " columns");
        row.cells.resize(sheet.columns.size());
        sheet.rows.push_back(std::move(row));
    }
    return sheet;
}

int Sheet::Column(std::string_view name) const {
    auto found = std::find(columns.begin(), columns.end(), name);
    return found == columns.end() ? -1 : static_cast<int>(found - columns.begin());
}

std::string Sheet::Fill(std::string text, const Row& row) const {
    size_t open = text.find('{'), close = text.find('}');
    if (open == text.npos || close == text.npos) return text;
    int column = Column(text.substr(open + 1, close - open - 1));
    return column < 0 ? text : text.replace(open, close - open + 1, row.cells[column]);
}
