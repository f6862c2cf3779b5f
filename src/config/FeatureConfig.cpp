#include "config/FeatureConfig.h"

#include <algorithm>

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"

namespace Config::Detail {

static void NoteSheets(const char* path, void* sheets, const Platform::FieldType& type) {
    for (const Platform::FieldInfo& field : type.fields())
        if (field.type->kind == Platform::FieldKind::Maybe)
            NoteRows(path + ('/' + std::string(field.key)), field.type->target(field.In(sheets)), *field.type->element);
}

bool ReadRemoteSheets(std::string_view json, const char* path, void* sheets, const Platform::FieldType& type) {
    if (json.empty()) return false;
    std::string source = std::string("the server's ") + path;
    if (!Platform::ReadJson(json, sheets, type, {.anyCase = true, .dropBroken = true, .source = source})) return false;
    const Platform::FieldList& fields = type.fields();
    const bool isWhole = std::all_of(fields.begin(), fields.end(), [&](const Platform::FieldInfo& field) {
        return field.type->kind != Platform::FieldKind::Maybe || field.type->target(field.In(sheets));
    });
    if (isWhole) NoteSheets(path, sheets, type);
    return isWhole;
}

bool ReadShippedSheets(const char* path, void* sheets, const Platform::FieldType& type) {
    auto asset = Platform::Assets::Load<Platform::TextAsset>(path);
    if (!asset || asset->text.empty()) {
        Platform::Log::Error("Load {0} error!", path);
        return false;
    }
    if (!Platform::ReadJson(asset->text, sheets, type, {.anyCase = true, .dropBroken = true, .source = path}))
        return false;
    NoteSheets(path, sheets, type);
    return true;
}

}
