#pragma once
#include "framework/Game.h"
#include "platform/core/Clock.h"
#include "platform/scene/Node.h"

namespace Game::Motion {

// Moves and turns its node at a steady speed. Nothing collides.
class Body2D : public Component {
public:
    Vec2 velocity;              // world units a second
    float angularVelocity = 0;  // degrees a second

    void OnFrame() override {
        auto seconds = static_cast<float>(Clock::FrameTime());
        GetNode().SetPosition(GetNode().Position() + velocity * seconds);
        GetNode().SetLocalAngles(GetNode().LocalAngles() + Vec3{0, 0, angularVelocity * seconds});
    }
};

}
