#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

// One of the friendly fish. It wanders from bank to bank, comes to where racers fall in, and dives after them.
class OrderRacingFish : public Component {
public:
    void Begin(int fishNumber);  // from 1 to 4
    void SwimTo(Vec2 place, float seconds);
    // After a lost round it stays under water.
    Routine Dive(bool comesBack);

private:
    Vec2 PlaceNearBank(bool onTheLeft) const;
    bool IsAtHomeOnTheLeft() const { return number % 2 == 1; }
    void Wander();
    void Turn(float towardX);

    int number = 1;
};

}
