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
    std::string source = std::string("the server's ") + path;
    if (!Platform::ReadJson(json, sheets, type, {.anyCase = true, .dropBroken = true, .source = source})) return false;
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
