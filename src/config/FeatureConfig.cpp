#include "config/FeatureConfig.h"

#include "config/RewardLimit.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"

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
    size_t rows = 0;
    for (const Platform::FieldInfo& field : type.fields()) {
        const bool mayBeMissing = field.type->kind == Platform::FieldKind::List;
        if (!mayBeMissing && field.type->kind != Platform::FieldKind::Maybe) continue;
        const void* sheet = mayBeMissing ? field.In(sheets) : field.type->target(field.In(sheets));
        const Platform::FieldType& list = mayBeMissing ? *field.type : *field.type->element;
        if (!sheet) return Platform::Log::Warning("[sheets] {0} is refused: it lacks {1}", source, field.key), false;
        if (!RewardLimit::IsKept(sheet, list, source + '/' + std::string(field.key))) return false;
        if (!mayBeMissing) rows += list.count(sheet);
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
