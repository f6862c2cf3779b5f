#include "config/Table.h"

#include <functional>

#include "config/KnownTables.h"
#include "config/MissingTables.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

namespace Config::Detail {

namespace {

// Rows that are not in use yet are still being checked, and the check tells by itself what is wrong with them.
void ReportTwice(const void* rows, int id) {
    for (const auto& [source, known] : KnownTables::Instance().bySource)
        if (known.list == rows)
            Platform::Log::Error("[tables] {0}: the id {1} stands there twice, the first row counts", source, id);
}

}

Text ReadTable(const std::string& path, size_t& stamp, void* rows, const Platform::FieldType& type) {
    auto asset = Platform::Assets::Load<Platform::TextAsset>(path);
    if (!asset) return Text::Unreadable;
    size_t newStamp = std::hash<std::string_view>()(asset->text) | 1;
    if (newStamp == stamp) return Text::Known;
    if (!ReadTable(asset->text, path, rows, type)) return Text::Unreadable;
    stamp = newStamp;
    return Text::New;
}

bool ReadTable(std::string_view json, const std::string& source, void* rows, const Platform::FieldType& type) {
    std::string inner;
    if (json.starts_with('{')) {  // {"v":[...]}
        Platform::JsonValue whole;
        if (!Platform::ReadJson(json, whole, {.source = source})) return false;
        json = inner = Platform::WriteJson(whole["v"]);
    }
    return Platform::ReadJson(json, rows, type, {.dropBroken = true, .source = source});
}

void NoteRows(const std::string& source, void* rows, const Platform::FieldType& type) {
    if (rows) KnownTables::Instance().bySource[source] = {rows, &type};
}

void NoteNeeded(const std::string& path, bool isMissing) {
    MissingTables::Instance().Note(path, isMissing);
}

void LogLeftOut(const void* row, const Platform::FieldType& type) {
    std::string text;
    Platform::AppendJson(text, row, type, {});
    Platform::Log::Warning("[tables] a row breaks the rules of its sheet and is left out: {0}", text);
}

AnyTable::AnyTable() = default;
AnyTable::AnyTable(const AnyTable&) = default;
AnyTable::AnyTable(AnyTable&&) noexcept = default;
AnyTable& AnyTable::operator=(const AnyTable&) = default;
AnyTable& AnyTable::operator=(AnyTable&&) noexcept = default;
AnyTable::~AnyTable() = default;

void* AnyTable::Take(void* next) {
    // Rows are never freed. This list keeps them within reach, so that a leak checker does not report them.
    static auto* all = new std::vector<void*>;
    all->push_back(next);
    places.Clear();
    return rows = next;
}

const size_t* AnyTable::PlaceOf(int id, size_t count, int (*idAt)(const void*, size_t)) const {
    if (places.IsEmpty())
        for (size_t i = 0; i < count; ++i)
            if (!places.Add(idAt(rows, i), i)) ReportTwice(rows, idAt(rows, i));
    return places.Find(id);
}

}
