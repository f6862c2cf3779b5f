#pragma once
#include <map>

#include "decoration/world/streaming/DynamicMap.h"
#include "framework/Singleton.h"

namespace Game {

// Reads the chunk maps and keeps them for the whole run, so pointers to chunks stay valid.
class DynamicMapConfigManager : public Singleton<DynamicMapConfigManager> {
public:
    using Chunks = std::vector<const Chunk*>;

    void InitConfig(int worldId);  // a missing file leaves no current map
    const DynamicMap* GetDynamicMap() const { return current; }
    const Chunk* GetChunk(int index) const;
    const Chunk* GetChunk(int row, int col) const;
    // Returns the chunk and the up to eight around it, nearest first; nothing for an unknown index.
    Chunks GetNeighbourhood(int index) const;

private:
    std::map<int, DynamicMap> maps;
    const DynamicMap* current = nullptr;
};

}
