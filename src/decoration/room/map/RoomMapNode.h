#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

// The marker of one room in front of a house of several. A tap enters the room if it is unlocked.
class RoomMapNode : public Component {
public:
    void Init(int index, int room);  // leaves the marker hidden
    void Appear();
    void Disappear();
    void SetVisible(bool isVisible);  // without an animation
    void PlayAnimation(std::string stateName, Callback<> onComplete);
    void PlayHintAnimation();

private:
    int roomId = -1;
    bool isWanted = false;  // false already while it disappears
    RoutineHandle playing;
};

}
