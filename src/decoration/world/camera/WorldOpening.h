#pragma once
#include "framework/Game.h"
#include "platform/input/Input.h"
#include "platform/scene/Component.h"

namespace Platform {
class Animator;
}

namespace Game {

class PinchMapComponent;

// The first arrival in a world: the clouds part, the van drives up, and two dialogues lead to the first place. However
// it ends, the home interface and the bubbles come back. It sits beside the map camera, which starts it.
class WorldOpening : public Component {
public:
    void Play();
    void Rest();  // parks the van and hides the clouds

    void OnCreate() override;
    void OnLate() override;

private:
    void Arrive();
    void PartClouds();
    void TellFirstStory();
    void LookAtFirstPlace();
    void TellSecondStory();
    void Finish();
    Vec2 Target() const;

    Ref<PinchMapComponent> map;
    Ref<Animator> van, clouds;
    InputLock lock;
    bool isPlaying = false;
};

}
