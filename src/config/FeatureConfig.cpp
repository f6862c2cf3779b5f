#include "config/FeatureConfig.h"

#include <algorithm>

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"

namespace Config::Detail {

bool ReadRemoteSheets(std::string_view json, const char* path, void* sheets, const Platform::FieldType& type) {
    if (json.empty()) return false;
    std::string source = std::string("the server's ") + path;
    if (!Platform::ReadJson(json, sheets, type, {.anyCase = true, .dropBroken = true, .source = source})) return false;
    const Platform::FieldList& fields = type.fields();
    return std::all_of(fields.begin(), fields.end(), [&](const Platform::FieldInfo& field) {
        return field.type->kind != Platform::FieldKind::Maybe || field.type->target(field.In(sheets));
    });
}

bool ReadShippedSheets(const char* path, void* sheets, const Platform::FieldType& type) {
    auto asset = Platform::Assets::Load<Platform::TextAsset>(path);
    if (asset && !asset->text.empty())
        return Platform::ReadJson(asset->text, sheets, type, {.anyCase = true, .dropBroken = true, .source = path});
    Platform::Log::Error("Load {0} error!", path);
    return false;
}

}
