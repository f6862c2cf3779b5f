#pragma once
#include "decoration/world/model/DecoWorld.h"
#include "platform/scene/Component.h"

namespace Game {

// Directs the three characters of a shown world: they wait at the suggested node, cheer when a place is mended, and
// walk on to the next one once its fog has lifted. It sits beside the map camera.
class WorldFigures : public Component {
public:
    void TakePlaces(DecoWorld& shown);

    // In the opening, June and Button come with the van.
    void BoardVan();
    void LeaveVan(Vec2 door);

    void OnCreate() override;
    void OnFrame() override;

private:
    void Cheer(DecoNode& mended);

    Ref<DecoWorld> world;
    Ref<DecoNode> awaited;  // where they stand or are going; null at the end
    bool hasCheered = false;
    double nextLookAt = 0;  // game time
};

}
