#include "decoration/world/streaming/DynamicMapConfigManager.h"

#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/data/Json.h"

namespace Game {

void DynamicMapConfigManager::InitConfig(int worldId) {
    current = nullptr;
    if (!maps.contains(worldId)) {
        std::string path = Format("configs/Decoration/DynamicMap_{0}", worldId);
        auto file = Assets::Load<TextAsset>(path);
        DynamicMap map;
        if (!file || !ReadJson(file->text, map, {.source = path})) return;
        maps.emplace(worldId, std::move(map));
    }
    current = &maps.at(worldId);
}

const Chunk* DynamicMapConfigManager::GetChunk(int index) const {
    return current && index >= 0 && index < std::ssize(current->chunks) ? &current->chunks[index] : nullptr;
}

const Chunk* DynamicMapConfigManager::GetChunk(int row, int col) const {
    return current ? GetChunk(row * current->gridCol + col) : nullptr;
}

DynamicMapConfigManager::Chunks DynamicMapConfigManager::GetNeighbourhood(int index) const {
    constexpr std::pair<int, int> Directions[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}, {-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    const Chunk* centre = GetChunk(index);
    if (!centre) return {};
    Chunks chunks{centre};
    for (auto [rowStep, colStep] : Directions) {
        int row = centre->row + rowStep, col = centre->col + colStep;
        if (row < 0 || row >= current->gridRow || col < 0 || col >= current->gridCol) continue;
        if (const Chunk* chunk = GetChunk(row, col)) chunks.push_back(chunk);
    }
    return chunks;
}

}
