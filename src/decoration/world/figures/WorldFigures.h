#pragma once
#include <set>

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
    void SwingGates();

    Ref<DecoWorld> world;
    Ref<DecoNode> awaited;    // where they stand or are going; null at the end
    std::set<int> openGates;  // by node
    bool hasCheered = false;
    double nextLookAt = 0;  // game time
};

}
