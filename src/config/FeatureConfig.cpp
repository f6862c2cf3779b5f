#include "config/FeatureConfig.h"

#include <algorithm>

#include "config/RewardLimit.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/UnknownNames.h"

namespace Config::Detail {

void NoteSheets(const char* path, void* sheets, const Platform::FieldType& type) {
    for (const Platform::FieldInfo& field : type.fields())
        if (field.type->kind == Platform::FieldKind::Maybe)
            NoteRows(path + ('/' + std::string(field.key)), field.type->target(field.In(sheets)), *field.type->element);
}

bool ReadRemoteSheets(std::string_view json, const char* path, void* sheets, const Platform::FieldType& type) {
    if (json.empty()) return false;
    const std::string source = std::string("the server's ") + path;
    if (!Platform::ReadJson(json, sheets, type, {.anyCase = true, .source = source})) return false;
    Platform::JsonValue written;
    if (!Platform::ReadJson(json, written)) return false;
    auto refuse = [&](std::string_view why, std::string_view sheet) {
        Platform::Log::Warning("[sheets] {0} is refused: it {1} {2}", source, why, sheet);
        return false;
    };
    size_t rows = 0;
    for (const Platform::FieldInfo& field : type.fields()) {
        for (const std::string& column : Platform::FindUnknownNames(written[field.key], *field.type))
            Platform::Log::Warning("[sheets] {0}, {1}: nothing reads the column {2}", source, field.key, column);
        const Platform::FieldType* list = field.type;
        const void* sheet = field.In(sheets);
        if (list->kind == Platform::FieldKind::Maybe) {
            sheet = list->target(field.In(sheets));
            list = list->element;
            if (!sheet) return refuse("lacks", field.key);
            rows += list->count(sheet);
        }
        if (list->kind == Platform::FieldKind::List &&
            !RewardLimit::IsKept(sheet, *list, source + '/' + std::string(field.key)))
            return false;
    }
    return rows > 0 || refuse("has", "no rows");
}

bool ReadShippedSheets(const char* path, void* sheets, const Platform::FieldType& type) {
    auto asset = Platform::Assets::Load<Platform::TextAsset>(path);
    if (!asset || asset->text.empty()) {
        Platform::Log::Error("Load {0} error!", path);
        return false;
    }
    if (!Platform::ReadJson(asset->text, sheets, type, {.anyCase = true, .dropBroken = true, .source = path}))
        return false;
    auto hasRows = [sheets](const Platform::FieldInfo& field) {
        if (field.type->kind != Platform::FieldKind::Maybe) return true;
        const void* sheet = field.type->target(field.In(sheets));
        return sheet && field.type->element->count(sheet) > 0;
    };
    if (std::ranges::any_of(type.fields(), hasRows)) return true;
    Platform::Log::Error("{0} has no rows", path);
    return false;
}

}
