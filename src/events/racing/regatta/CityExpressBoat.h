#pragma once
#include <vector>

#include "events/racing/regatta/CityExpressPlayerSortController.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

// A boat in the main window. It lies at a buoy, or at a pier once it has arrived, and leaps on from buoy to buoy.
class CityExpressBoat : public Component {
public:
    struct Berth {
        int point = 0;  // the buoy, from 0; the piers come after the last one
        Vec2 place;
    };

    void BindPlayer(const StorageCityExpressRobot* robot);  // null for the player
    void ShowRank(int rank);
    void PutAt(const Berth& berth);
    bool IsAt(const Berth& berth) const;
    int Point() const { return point; }
    // Passes the buoys in between on its way.
    Routine SailTo(Berth berth, std::vector<Vec2> between);

private:
    Routine JumpTo(Vec2 place);
    Node& Face() const { return Child(isMe ? "Root/Mine" : "Root/Other"); }

    bool isMe = false;
    int point = 0;
};

}
