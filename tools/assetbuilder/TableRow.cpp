#include "assetbuilder/TableRow.h"

#include <algorithm>

#include "assetbuilder/Source.h"
#include "platform/core/Number.h"

std::vector<Platform::Vec2> ReadPoints(std::string text) {
    std::ranges::replace(text, ',', ' ');
    std::istringstream numbers(text);
    std::vector<Platform::Vec2> points;
    for (Platform::Vec2 point; numbers >> point.x >> point.y;) points.push_back(point);
    return points;
}

std::vector<TableRow> TableRow::AllOf(Source& source, const std::string& file) {
    std::vector<TableRow> rows;
    if (const Sheet* sheet = source.FindSheet(file))
        for (const Sheet::Row& row : sheet->rows) rows.emplace_back(*sheet, row, source.problems);
    else
        source.problems.Add(file, 1, "is missing");
    return rows;
}

std::string TableRow::Text(std::string_view column) const {
    int index = sheet.Column(column);
    if (index < 0) Complain(Join("the column '", column, "' is missing"));
    return index < 0 ? "" : row.cells[index];
}

float TableRow::Number(std::string_view column) const {
    auto number = Platform::ParseNumber<float>(Text(column));
    if (!number) Complain(Join(column, " is no number"));
    return number.value_or(0);
}

Platform::Vec2 TableRow::Point(std::string_view column) const {
    std::vector<Platform::Vec2> points = ReadPoints(Text(column));
    if (points.size() != 1) Complain(Join(column, " is no point like 860,830"));
    return points.empty() ? Platform::Vec2{} : points[0];
}

void TableRow::Complain(const std::string& what) const {
    problems.Add(sheet.file, row.line, what);
}
