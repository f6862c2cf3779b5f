#pragma once
#include <map>
#include <vector>

#include "decoration/world/model/DecoViews.h"
#include "decoration/world/streaming/FogMap.h"
#include "framework/Manager.h"

namespace Platform {
class WorldSprite;
}

namespace Game {

// Lays fog over the locked areas of the loaded world and lifts it from an area that opens.
class WorldFogManager : public Manager<WorldFogManager> {
public:
    static constexpr const char* AtlasName = "WorldAtlas";

    void Load(int world, Node* parent);
    void UnLoad();
    void Init();  // shows the fog of locked areas and hides that of open ones
    // The pieces fade within `hideTime` and rise twice as long. `action` runs when they are gone, or at once.
    void Hide(int areaId, Animate animate, Callback<> action = {}, float hideTime = 0.5f);
    FogMap* GetFogMap() const { return fogMap.Get(); }

private:
    int worldId = -1;
    Ref<FogMap> fogMap;
    std::map<int, std::vector<Ref<WorldSprite>>> areaRenders;
};

}

extern template class Framework::Manager<Game::WorldFogManager>;
