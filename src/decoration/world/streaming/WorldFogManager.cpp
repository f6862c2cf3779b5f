#include "decoration/world/streaming/WorldFogManager.h"

#include "decoration/world/model/DecoPaths.h"
#include "decoration/world/model/DecoWorld.h"
#include "platform/assets/Assets.h"
#include "platform/draw/WorldSprite.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"

namespace Game {

void WorldFogManager::Load(int world, Node* parent) {
    if (fogMap && world == worldId) return;
    UnLoad();
    worldId = world;
    Node* view = Views::TryCreate(::Decoration::Utils::PathPrefabMap(world) + "/FogMap", parent);
    if (!view) return;
    view->SetName("FogMap");
    fogMap = view->Attach<FogMap>();
    fogMap->Save();
}

void WorldFogManager::UnLoad() {
    if (fogMap) fogMap->GetNode().DestroyNow();
    areaRenders.clear();
}

void WorldFogManager::Init() {
    if (!fogMap) return;
    for (const FogLayer& layer : fogMap->Layers()) {
        const DecoArea* area = DecoWorld::AreaLib.Get(layer.areaId);
        if (!area) continue;
        auto& renderers = areaRenders[layer.areaId];
        if (area->IsUnlock()) {
            for (const Ref<WorldSprite>& renderer : renderers)
                if (renderer) renderer->GetNode().SetActive(false);
            continue;
        }
        if (!renderers.empty()) continue;
        for (const FogChunk& chunk : layer.fogChunks)
            for (const FogBlocks& piece : chunk.blocks) {
                if (!piece.node) continue;
                auto* renderer = piece.node->Attach<WorldSprite>();
                renderer->SetSprite(Assets::FindSprite(AtlasName, piece.imageName));
                renderer->SetColor(piece.color);
                renderer->SetWorldOrder(piece.worldLayer, 0);
                renderers.push_back(renderer);
            }
    }
}

void WorldFogManager::Hide(int areaId, Animate animate, Callback<> action, float hideTime) {
    constexpr float Rise = 2;  // world units
    if (!fogMap || !fogMap->FindLayer(areaId)) return action();
    if (animate == Animate::No) fogMap->ShowFogLayer(areaId, false);
    if (animate == Animate::No || areaRenders[areaId].empty()) return action();
    for (const Ref<WorldSprite>& renderer : areaRenders[areaId]) {
        if (!renderer) continue;
        Node& piece = renderer->GetNode();
        Tween::MoveLocalY(piece, piece.LocalPosition().y + Rise, 2 * hideTime);
        Tween::Fade(piece, 0, hideTime);
    }
    After(this, hideTime, action);
}

}

template class Framework::Manager<Game::WorldFogManager>;
