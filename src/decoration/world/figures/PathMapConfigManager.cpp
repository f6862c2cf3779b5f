#include "decoration/world/figures/PathMapConfigManager.h"

#include "platform/assets/Assets.h"
#include "platform/data/Json.h"

namespace Game {

namespace {
constexpr const char* PathFile = "configs/Decoration/PathMap";
}

void PathMapConfigManager::InitConfig() {
    if (auto file = Assets::Load<TextAsset>(PathFile)) Read(file->text);
}

// Walkers point into the paths, so these are never replaced.
void PathMapConfigManager::Read(std::string_view json) {
    RT_PathMap read;
    if (pathMap.pathInfos.empty() && ReadJson(json, read, {.source = PathFile})) pathMap = std::move(read);
}

const RT_PathInfo* PathMapConfigManager::GetPathInfo(std::string_view pathId) const {
    for (const RT_PathInfo& path : pathMap.pathInfos)
        if (std::string_view(path.pathId) == pathId) return &path;
    return nullptr;
}

}
