#include "config/FeatureConfig.h"

#include "config/RewardLimit.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

namespace Config::Detail {

namespace {

using Platform::JsonValue;

// Returns what the shipped row has in that column, or null.
JsonValue FindShipped(const JsonValue& shipped, std::string_view column, const Platform::FieldList& columns) {
    for (const auto& [key, value] : shipped)
        if (columns.Find(key, /*anyCase=*/true) == columns.Find(column, /*anyCase=*/true)) return value;
    return {};
}

// A value that cannot be read costs its row. If that is the only one of its sheet, the shipped value stands in, since a
// price or a limit of 0 would give things away.
void ReadOnlyRow(JsonValue row, const JsonValue& shipped, void* rows, const Platform::FieldType& type,
                 std::string_view source) {
    auto read = [&](const JsonValue& values) {
        const std::string json = "[" + Platform::WriteJson(values) + "]";
        return Platform::ReadJson(json, rows, type, {.anyCase = true, .dropBroken = true, .source = source}) &&
               type.count(rows) == 1;
    };
    for (const auto& [column, value] : JsonValue(row)) {
        JsonValue cell;
        cell.Set(column, value);
        if (!read(cell)) row.Set(column, FindShipped(shipped, column, type.element->fields()));
    }
    (void)read(row);
}

void ReadOnlyRows(std::string_view json, const char* path, void* sheets, const Platform::FieldType& type,
                  std::string_view source) {
    JsonValue text, shipped;
    for (const Platform::FieldInfo& field : type.fields()) {
        if (field.type->kind != Platform::FieldKind::Maybe) continue;
        void* rows = field.type->target(field.In(sheets));
        if (!rows || field.type->element->count(rows) > 0) continue;
        if (text.IsNull() && !Platform::ReadJson(json, text)) return;
        const JsonValue& sent = text[field.key];
        if (sent.Count() != 1 || !sent[0].IsObject()) continue;
        if (shipped.IsNull()) {
            auto asset = Platform::Assets::Load<Platform::TextAsset>(path);
            if (!asset || !Platform::ReadJson(asset->text, shipped)) return;
        }
        ReadOnlyRow(sent[0], shipped[field.key][0], rows, *field.type->element, source);
    }
}

}

void NoteSheets(const char* path, void* sheets, const Platform::FieldType& type) {
    for (const Platform::FieldInfo& field : type.fields())
        if (field.type->kind == Platform::FieldKind::Maybe)
            NoteRows(path + ('/' + std::string(field.key)), field.type->target(field.In(sheets)), *field.type->element);
}

bool ReadRemoteSheets(std::string_view json, const char* path, void* sheets, const Platform::FieldType& type) {
    if (json.empty()) return false;
    std::string source = std::string("the server's ") + path;
    if (!Platform::ReadJson(json, sheets, type, {.anyCase = true, .dropBroken = true, .source = source})) return false;
    ReadOnlyRows(json, path, sheets, type, source);
    const Platform::FieldList& fields = type.fields();
    size_t rows = 0;
    for (const Platform::FieldInfo& field : fields) {
        if (field.type->kind != Platform::FieldKind::Maybe) continue;
        RewardLimit::Apply(field.In(sheets), *field.type);
        const void* sheet = field.type->target(field.In(sheets));
        if (!sheet) return false;
        rows += field.type->element->count(sheet);
    }
    return rows > 0;
}

bool ReadShippedSheets(const char* path, void* sheets, const Platform::FieldType& type) {
    auto asset = Platform::Assets::Load<Platform::TextAsset>(path);
    if (!asset || asset->text.empty()) {
        Platform::Log::Error("Load {0} error!", path);
        return false;
    }
    return Platform::ReadJson(asset->text, sheets, type, {.anyCase = true, .dropBroken = true, .source = path});
}

}
