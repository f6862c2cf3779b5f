#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

class GardenTreasureModel;
struct Lawn;

// Tells what lies under the lawn, and keeps what has been found. Its view holds a row "Places" with one "Place".
class DigShelf : public Component {
public:
    void Show(const Lawn& lawn, const GardenTreasureModel& dig);
    Node& Place(int thing) const;
    void PutDown(int thing);

    Routine CarryOff() { return Play("close"); }
    Routine BringEmpty() { return Play("appear"); }

private:
    Routine Play(const char* state);

    std::vector<Ref<Node>> places;
};

}
