#include "decoration/world/streaming/DynamicMapManager.h"

#include "decoration/world/downloads/AssetCheckManager.h"
#include "decoration/world/model/DecoExtendAreaManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/streaming/OpUtils.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/draw/WorldSprite.h"

namespace Game {

namespace {

constexpr double UnloadPeriod = 0.5;

DynamicMapConfigManager& Grid() {
    return DynamicMapConfigManager::Instance();
}

}

void DynamicMapManager::InitDynamicObject(Node* camera) {
    Stop();
    tracked = camera;
    unloadTimer = Every(this, "UnLoadInvoke", 0, UnloadPeriod, [this] { UnLoadInvoke(); });
    DynamicLogic();
}

void DynamicMapManager::UnLoad() {
    Stop();
    for (int areaId : std::exchange(areaAtlases, {}))
        OpUtils::UnloadSpriteAtlas(AssetCheckManager::GetAreaBuildAtlasName(areaId));
    Assets::FreeUnused();
}

void DynamicMapManager::Stop() {
    tracked = nullptr;
    currentIndex = -1;
    loadQueue.clear();
    unloadQueue.clear();
    loadingItems.clear();
    retiredTextures.clear();
    unloadTimer.Cancel();
}

// --- Following the camera

void DynamicMapManager::OnFixed() {
    if (tracked && tracked->IsActiveSelf() && !PauseLogic) DynamicLogic();
}

void DynamicMapManager::DynamicLogic() {
    const Chunk* chunk = tracked ? FindChunkAt(tracked->Position().XY()) : nullptr;
    if (!chunk || chunk->index == currentIndex) return;
    Chunks before = Grid().GetNeighbourhood(currentIndex);
    currentIndex = chunk->index;
    LoadChunk(before, Grid().GetNeighbourhood(currentIndex), false);
}

// Tries the current chunk, then its neighbours, and only then the whole map.
const Chunk* DynamicMapManager::FindChunkAt(Vec2 position) const {
    if (const Chunk* current = Grid().GetChunk(currentIndex); current && current->GetRect().Contains(position))
        return current;
    for (const Chunk* chunk : Grid().GetNeighbourhood(currentIndex))
        if (chunk->GetRect().Contains(position)) return chunk;
    if (const DynamicMap* map = Grid().GetDynamicMap())
        for (const Chunk& chunk : map->chunks)
            if (chunk.GetRect().Contains(position)) return &chunk;
    return nullptr;
}

void DynamicMapManager::ForceLoadCurrentChunk() {
    LoadChunk({}, Grid().GetNeighbourhood(currentIndex), true);
}

void DynamicMapManager::LoadChunk(const Chunks& before, const Chunks& after, bool isForce) {
    double now = Clock::RealTime();
    for (const Chunk* chunk : before)
        if (std::ranges::find(after, chunk) == after.end()) unloadQueue.push_back({now, chunk, isForce});
    for (const Chunk* chunk : after) {
        auto waiting = std::ranges::find(unloadQueue, chunk, &DynamicLoadData::chunk);
        // A chunk whose time is up may have lost some of its nodes already.
        bool isWhole = waiting != unloadQueue.end() && now - waiting->time < unLoadTime;
        if (waiting != unloadQueue.end()) unloadQueue.erase(waiting);
        if (!isWhole) loadQueue.push_back({now, chunk, isForce});
    }
}

// --- Loading

void DynamicMapManager::OnLate() {
    if (!retiredTextures.empty()) retiredTextures.pop_back();
    for (const DynamicLoadData& entry : std::exchange(loadQueue, {}))
        for (const Block& block : entry.chunk->blocks) LoadBlock(block, entry.isForce);
}

void DynamicMapManager::LoadBlock(const Block& block, bool isForce) {
    DecoNode* node = DecoManager::Instance().FindNode(block.nodeId);
    if (!node || (!node->Area().IsUnlock() && !node->Config().isLockShow)) return;
    if (!isForce && !DecoExtendAreaManager::Instance().CanShowArea(node->Area().Id())) return;
    // The area's atlas holds its neglected places. The first of them reads it, so a mended area does without.
    areaAtlases.insert(block.areaId);

    DecoItem* item = node->CurrentItem();
    if (item && node->ViewNode() && !item->ViewNode() && loadingItems.insert(item->Id()).second)
        item->AsyncLoadGraphic(node->ViewNode(), node->IsPreview(), {item, [this, item] { OnItemLoaded(*item); }});
    nodeLoaded.Raise(*node);
}

void DynamicMapManager::OnItemLoaded(DecoItem& item) {
    loadingItems.erase(item.Id());
    const DecoNode& node = item.GetNode();
    // The player may have chosen another look while this one was on its way. The save names it before it stands.
    const int saved = node.Storage().currentItemId;
    bool isCurrent = &item == node.CurrentItem() && (saved == item.Id() || !node.ItemDic().Find(saved));
    if (node.IsPreview() ? &item == node.GetPreviewItem() : isCurrent)
        item.Show();
    else if (item.ViewNode())
        item.ViewNode()->SetActive(false);
}

// --- Unloading

void DynamicMapManager::UnLoadInvoke() {
    double now = Clock::RealTime();
    auto isDue = [&](const DynamicLoadData& entry) { return now - entry.time >= unLoadTime; };
    // A chunk that still waits counts as loaded when the camera returns, so it keeps the nodes that it shares.
    Chunks kept = Grid().GetNeighbourhood(currentIndex);
    for (const DynamicLoadData& entry : unloadQueue)
        if (!isDue(entry)) kept.push_back(entry.chunk);

    std::erase_if(unloadQueue, [&](const DynamicLoadData& entry) {
        if (!isDue(entry)) return entry.chunk->blocks.empty();
        bool isDone = true;
        for (const Block& block : entry.chunk->blocks) {
            auto needsIt = [&](const Chunk* chunk) { return chunk->ReferenceBlock(block.areaId, block.nodeId); };
            DecoNode* node = DecoManager::Instance().FindNode(block.nodeId);
            if (node && std::ranges::none_of(kept, needsIt)) isDone &= UnLoadNode(*node);
        }
        return isDone;
    });
    for (const DynamicLoadData& entry : unloadQueue) kept.push_back(entry.chunk);
    UnLoadAreaBuildAtlas(kept);
}

// Also drops the looks that the player only tried. Returns false when a look is still loading or on trial.
bool DynamicMapManager::UnLoadNode(DecoNode& node) {
    bool isDone = true;
    for (DecoItem& item : node.ItemDic()) {
        if (loadingItems.contains(item.Id()) || &item == node.GetPreviewItem())
            isDone = false;
        else if (item.ViewNode())
            Retire(item);
    }
    nodeUnloaded.Raise(node);
    return isDone;
}

void DynamicMapManager::Retire(DecoItem& item) {
    for (const WorldSprite* part : item.ViewNode()->GetInChildren<WorldSprite>()) {
        TexturePtr texture = part->GetSprite() ? part->GetSprite()->texture : nullptr;
        if (std::ranges::find(retiredTextures, texture) == retiredTextures.end()) retiredTextures.push_back(texture);
    }
    item.UnloadGraphic();
}

void DynamicMapManager::UnLoadAreaBuildAtlas(const Chunks& near) {
    if (Clock::RealTime() - atlasTrimmedAt < unLoadAtlasTime) return;
    atlasTrimmedAt = Clock::RealTime();
    if (std::ssize(areaAtlases) <= atlasCacheCount) return;
    std::set<int> unused = areaAtlases;
    for (const Chunk* chunk : near)
        for (const Block& block : chunk->blocks) unused.erase(block.areaId);
    if (unused.empty()) return;
    int areaId = *std::next(unused.begin(), dice.Int(0, int(unused.size())));
    areaAtlases.erase(areaId);
    OpUtils::UnloadSpriteAtlas(AssetCheckManager::GetAreaBuildAtlasName(areaId));
}

}

template class Framework::Manager<Game::DynamicMapManager>;
