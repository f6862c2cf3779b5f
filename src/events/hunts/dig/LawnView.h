#pragma once
// The lawn in play: things in the earth, and a turf on every cell that is still closed. Its view holds one "Thing", one
// "Turf", one "Daisy" and one "Mark", each a hundred wide a cell, and this copies them.
#include <vector>

#include "events/hunts/dig/GardenTreasureConfigManager.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

class GardenTreasureModel;

class LawnView : public Component {
public:
    static constexpr float CellSize = 100;

    void Show(const Lawn& shown, const GardenTreasureModel& dig, Callback<int /*cell*/> tapped);
    const Lawn& GetLawn() const { return lawn; }  // goes on showing a finished one

    Node& Turf(int cell) const { return *turfs[static_cast<size_t>(cell)]; }
    void Dig(int cell, bool isBlast);  // the turf leaves
    void Mark(const std::vector<int>& cells);
    Node* TakeThing(int thing);  // out of the earth; null if it is not there

private:
    Node& AddTo(const char* pattern, int cell) const;
    void AddThing(const BuriedThing& thing);

    Lawn lawn;
    std::vector<Ref<Node>> turfs, things;
    std::vector<Ref<Node>> marks;
};

}
