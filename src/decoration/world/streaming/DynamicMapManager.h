#pragma once
#include <set>
#include <vector>

#include "decoration/world/streaming/DynamicMapConfigManager.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/core/Random.h"
#include "platform/draw/Texture.h"
#include "platform/time/Timers.h"

namespace Game {

class DecoItem;
class DecoNode;

// Keeps the looks of the nodes loaded in the 3 x 3 chunks around the world camera. Pictures are read in the background.
// A chunk that the camera has left is unloaded a few seconds later, so swiping back and forth loads nothing twice.
class DynamicMapManager : public Manager<DynamicMapManager> {
public:
    void InitDynamicObject(Node* camera);  // starts, or starts anew, once the world is shown
    void ForceLoadCurrentChunk();          // also loads the versions of an extended area that are not shown
    void UnLoad();

    bool PauseLogic = false;  // the camera is not followed; what is queued goes on
    void SetUnLoadTime(float seconds) { unLoadTime = seconds; }
    void SetAtlasConfig(int cacheCount, float seconds) { atlasCacheCount = cacheCount, unLoadAtlasTime = seconds; }

    // The bubbles join here. Both may be raised for a node more than once in a row.
    CallbackList<DecoNode&> nodeLoaded, nodeUnloaded;

    void OnFixed() override;
    void OnLate() override;

private:
    using Chunks = DynamicMapConfigManager::Chunks;
    struct DynamicLoadData {
        double time;  // real time at which it was queued
        const Chunk* chunk;
        bool isForce;
    };

    void Stop();
    void DynamicLogic();
    const Chunk* FindChunkAt(Vec2 position) const;
    void LoadChunk(const Chunks& before, const Chunks& after, bool isForce);
    void LoadBlock(const Block& block, bool isForce);
    void OnItemLoaded(DecoItem& item);

    void UnLoadInvoke();
    bool UnLoadNode(DecoNode& node);
    void Retire(DecoItem& item);
    void UnLoadAreaBuildAtlas(const Chunks& near);

    Ref<Node> tracked;
    int currentIndex = -1;  // of the camera's chunk, once it was in any
    std::vector<DynamicLoadData> loadQueue, unloadQueue;
    std::set<int> loadingItems;
    std::vector<TexturePtr> retiredTextures;  // freed one a frame, because twenty at once would stutter
    TimerHandle unloadTimer;
    float unLoadTime = 3;

    std::set<int> areaAtlases;  // area ids
    int atlasCacheCount = 4;
    float unLoadAtlasTime = 3;
    double atlasTrimmedAt = 0;
    Random dice{1};  // its own, so that panning does not change what the game draws
};

}

extern template class Framework::Manager<Game::DynamicMapManager>;
