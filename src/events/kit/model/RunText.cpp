#include "events/kit/model/RunText.h"

#include <set>

#include "framework/Game.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/data/BackgroundFiles.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

using Platform::BackgroundFiles;

std::string PathOf(std::string_view event) {
    return Platform::Files::Join(Platform::Files::DataFolder(), "events/" + std::string(event));
}

// A schedule can bring the texts of all events at once, and most of them are known.
void Replace(const std::string& path, std::string bytes) {
    if (BackgroundFiles::Read(path) != bytes) BackgroundFiles::Write(path, std::move(bytes));
}

// Tells of each row the name of its sheet and its id.
bool ReadRows(const std::string& text, std::set<std::string>& rows) {
    JsonValue sheets;
    if (!ReadJson(text, sheets, {.source = "the server's text for a run"})) return false;
    for (const auto& [sheet, list] : sheets)
        for (const auto& row : list)
            for (const auto& [column, value] : row.value)
                if (EqualIgnoringCase(column, "id")) rows.insert(ToLower(sheet) + ", row " + value.As<std::string>());
    return true;
}

}

RunText RunText::Read(std::string_view event) {
    const std::string bytes = BackgroundFiles::Read(PathOf(event));
    const size_t end = bytes.find('\n');
    return end == std::string::npos ? RunText() : RunText{bytes.substr(0, end), bytes.substr(end + 1)};
}

bool RunText::KeepsRowsOf(const RunText& last) const {
    if (last.run != run || last.text == text) return true;
    std::set<std::string> rows, before;
    if (!ReadRows(last.text, before)) return true;
    if (!ReadRows(text, rows)) return false;
    for (const std::string& row : before) {
        if (rows.contains(row)) continue;
        Log::Warning("[sheets] a text for the run {0} is refused: it has lost {1}", run, row);
        return false;
    }
    return true;
}

void RunText::Write(std::string_view event) const {
    Replace(PathOf(event), run + '\n' + text);
}

void RunText::Forget(std::string_view event) {
    Replace(PathOf(event), {});
}

}
