#pragma once
#include "platform/core/Object.h"
#include "platform/scene/Component.h"

namespace Game {

// The head of a climber in the main window. It sits on a seat, or stands behind one.
class UIEnergyRacePlayer : public Platform::Component {
public:
    enum class Place { Seat, Behind };

    void InitData(int iconId, int level, int seatId, Place place);
    bool IsAt(int level, int seatId) const { return place == Place::Seat && ownLevel == level && ownSeat == seatId; }
    int Level() const { return ownLevel; }

    // Jumps to a seat of another level, which becomes its parent. It flies as a child of `layer`.
    void SetPromoted(Platform::Node& anchor, int level, int seatId, Platform::Node& layer);
    void SetFailed();  // fades away

private:
    int ownLevel = 0, ownSeat = 0;
    Place place = Place::Seat;
};

}
