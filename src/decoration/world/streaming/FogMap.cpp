#include "decoration/world/streaming/FogMap.h"

#include "platform/core/Number.h"
#include "platform/draw/WorldSprite.h"

namespace Game {

void FogMap::OnCreate() {
    for (Node* child : GetNode().Children())
        if (auto areaId = ParseNumber<int>(child->Name())) fogLayers.push_back({*areaId, child});
}

FogLayer* FogMap::FindLayer(int areaId) {
    auto found = std::ranges::find(fogLayers, areaId, &FogLayer::areaId);
    return found == fogLayers.end() || !found->node ? nullptr : &*found;
}

void FogMap::ShowFogLayer(int areaId, bool isShow) {
    if (FogLayer* layer = FindLayer(areaId)) layer->node->SetActive(isShow);
}

bool FogMap::IsShow(int areaId) {
    FogLayer* layer = FindLayer(areaId);
    return layer && layer->node->IsActiveSelf();
}

FogLayer& FogMap::CreateFogLayer(int areaId) {
    if (FogLayer* layer = FindLayer(areaId)) return *layer;
    DeleteFogLayer(areaId);
    return fogLayers.emplace_back(FogLayer{areaId, Node::Create(std::to_string(areaId), &GetNode())});
}

FogChunk& FogMap::CreateFogChunk(int areaId) {
    FogLayer& layer = CreateFogLayer(areaId);
    Node* chunk = Node::Create("ck_" + std::to_string(layer.fogChunks.size()), layer.node.Get());
    Node::Create("sp", chunk)->Attach<WorldSprite>();
    return layer.fogChunks.emplace_back(FogChunk{chunk});
}

bool FogMap::DeleteFogLayer(int areaId) {
    return std::erase_if(fogLayers, [&](const FogLayer& layer) { return layer.areaId == areaId; }) > 0;
}

void FogMap::Save() {
    std::erase_if(fogLayers, [](const FogLayer& layer) { return !layer.node; });
    for (FogLayer& layer : fogLayers) {
        layer.fogChunks.clear();
        for (Node* child : layer.node->Children()) {
            FogChunk& chunk = layer.fogChunks.emplace_back(FogChunk{child});
            for (Node* piece : child->Children()) {
                auto* renderer = piece->Get<WorldSprite>();
                if (!renderer || !renderer->GetSprite()) continue;
                chunk.blocks.push_back(
                    {piece, renderer->GetSprite()->name, renderer->GetColor(), renderer->WorldLayer()});
                renderer->RemoveNow();
            }
        }
    }
}

}
