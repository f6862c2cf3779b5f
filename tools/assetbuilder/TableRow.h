#pragma once
// Helps to turn placement tables into views, for the worlds and the rooms.
#include <sstream>
#include <string>
#include <vector>

#include "assetbuilder/Sheet.h"
#include "platform/assets/Asset.h"
#include "platform/core/Math.h"

struct Source;

inline constexpr float UnitsPerWorldUnit = 100;

template <class... Parts>
std::string Join(const Parts&... parts) {
    std::ostringstream text;
    (text << ... << parts);
    return text.str();
}

std::vector<Platform::Vec2> ReadPoints(std::string text);  // "1,2 3,4" or "1,2,3,4"

// An asset that the builder has written, under the path by which the program asks for it.
struct GeneratedFile {
    std::string path, content;
    Platform::AssetKind kind;
};

// A row that is read by column name. A missing column or a wrong cell is noted as a problem.
class TableRow {
public:
    TableRow(const Sheet& sheet, const Sheet::Row& row, Problems& problems)
        : sheet(sheet), row(row), problems(problems) {}
    static std::vector<TableRow> AllOf(Source& source, const std::string& file);

    std::string Text(std::string_view column) const;
    float Number(std::string_view column) const;
    Platform::Vec2 Foot() const { return {Number("x"), Number("y")}; }
    Platform::Vec2 Point(std::string_view column) const;
    void Complain(const std::string& what) const;

private:
    const Sheet& sheet;
    const Sheet::Row& row;
    Problems& problems;
};
