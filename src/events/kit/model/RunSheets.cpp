#include "events/kit/model/RunSheets.h"

#include <set>

#include "framework/Game.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/data/BackgroundFiles.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/records/Common.h"

namespace Game {

namespace {

using Platform::BackgroundFiles;

constexpr std::string_view builtInMark = "\tbuilt-in";  // follows the run's name in the first line

// Older versions kept the same sheets for all players of the device.
std::string SharedPathOf(std::string_view event) {
    return Platform::Files::Join(Platform::Files::DataFolder(), "events/" + std::string(event));
}

// Another player may be in another run, or have got other sheets for the same one.
std::string PathOf(std::string_view event) {
    return Format("{0}-{1}", SharedPathOf(event), SavedCommon().playerId.Get());
}

// Tells of each row the name of its sheet and its id, which each group of players may have again.
bool ReadRows(const std::string& text, std::multiset<std::string>& rows) {
    JsonValue sheets;
    if (!ReadJson(text, sheets, {.source = "the server's sheets for a run"})) return false;
    for (const auto& [sheet, list] : sheets)
        for (const auto& row : list)
            for (const auto& [column, value] : row.value)
                if (EqualIgnoringCase(column, "id")) rows.insert(ToLower(sheet) + ", row " + value.As<std::string>());
    return true;
}

}

RunSheets RunSheets::Read(std::string_view event) {
    std::string bytes = BackgroundFiles::Read(PathOf(event));
    if (bytes.empty()) bytes = BackgroundFiles::Read(SharedPathOf(event));
    const size_t end = bytes.find('\n');
    if (end == std::string::npos) return {};
    RunSheets kept{bytes.substr(0, end), bytes.substr(end + 1)};
    kept.isBuiltIn = kept.run.ends_with(builtInMark);
    if (kept.isBuiltIn) kept.run.resize(end - builtInMark.size());
    return kept;
}

bool RunSheets::KeepsRowsOf(const RunSheets& last) const {
    if (last.text.empty() || last.run != run || last.text == text || (last.isBuiltIn && !isBuiltIn)) return true;
    std::multiset<std::string> rows, before;
    if (!ReadRows(last.text, before)) return true;
    if (text.empty() || !ReadRows(text, rows)) return false;
    for (const std::string& row : before) {
        if (rows.count(row) >= before.count(row)) continue;
        Log::Warning("[sheets] the new ones for the run {0} are refused: they have lost {1}", run, row);
        return false;
    }
    return true;
}

// A schedule can bring the sheets of all events at once, and most of them are known.
void RunSheets::Write(std::string_view event) const {
    std::string bytes = run;
    if (isBuiltIn) bytes += builtInMark;
    bytes += '\n' + text;
    if (const std::string path = PathOf(event); BackgroundFiles::Read(path) != bytes)
        BackgroundFiles::Write(path, std::move(bytes));
}

}
