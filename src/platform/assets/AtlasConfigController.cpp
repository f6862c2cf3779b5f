#include "platform/assets/AtlasConfigController.h"

#include "platform/assets/Assets.h"
#include "platform/data/Json.h"

namespace Platform {

namespace {

AtlasConfigController atlasConfig;
bool isAtlasConfigRead = false;

}

AtlasConfigController& AtlasConfigController::Instance() {
    constexpr auto path = "Settings/AtlasConfigController";
    if (isAtlasConfigRead) return atlasConfig;
    auto file = Assets::Load<TextAsset>(path);
    isAtlasConfigRead = file && ReadJson(file->text, atlasConfig, {.append = true, .source = path});
    return atlasConfig;
}

void AtlasConfigController::Forget() {
    atlasConfig.AtlasPathNodeList.clear();
    isAtlasConfigRead = false;
}

const AtlasPathNode* AtlasConfigController::GetAtlasPath(std::string_view atlasName) const {
    atlasName.remove_prefix(atlasName.rfind('/') + 1);
    for (const AtlasPathNode& node : AtlasPathNodeList)
        if (node.AtlasName == atlasName) return &node;
    return nullptr;
}

}
