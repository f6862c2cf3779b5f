#include "spare/pictures/RuntimeAtlasManager.h"

#include <limits>

#include "platform/scene/Node.h"

namespace Game {

void RuntimeAtlasManager::Replace(int worldId, const Node* view, bool needPhysicsShape) {
    constexpr int PixelBudget = 68054533, LargestEdge = 8192, AnyCount = std::numeric_limits<int>::max();
    if (!view) return;
    RuntimeAtlas& atlas = atlases.try_emplace(worldId, PixelBudget, LargestEdge, AnyCount).first->second;
    for (WorldSprite* renderer : view->GetInChildren<WorldSprite>()) {
        const SpritePtr& sprite = renderer->GetSprite();
        if (sprite && sprite->texture && sprite->name != "shadow" && atlas.AddTest(*renderer))
            atlas.AddToAtlas(*renderer, needPhysicsShape);
    }
}

void RuntimeAtlasManager::GenerateLast(int worldId) {
    if (auto found = atlases.find(worldId); found != atlases.end()) found->second.GenerateLast();
}

void RuntimeAtlasManager::ClearTemp(int worldId) {
    if (auto found = atlases.find(worldId); found != atlases.end()) found->second.ClearTemp();
}

void RuntimeAtlasManager::ReleaseRuntimeTexture() {
    for (auto& [worldId, atlas] : atlases) atlas.ReleaseRuntimeTexture();
}

}
