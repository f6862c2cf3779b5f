#pragma once
// Components that tie their node to another one.
#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// Keeps its node at the world position of the reference.
class PositionFollower : public Component {
public:
    Ref<Node> reference;

    void OnFrame() override {
        if (reference) GetNode().SetPosition(reference->Position());
    }
    void OnCopied(const CopyMap& map) override { map.Follow(reference); }
};

// Hides its node when it comes near the reference, or when there is none.
class DistanceWatcher : public Component {
public:
    Ref<Node> reference;

    void OnFrame() override {
        constexpr float near = 1.41421356f;  // world units
        if (!reference || (reference->Position() - GetNode().Position()).Length() < near) GetNode().SetActive(false);
    }
    void OnCopied(const CopyMap& map) override { map.Follow(reference); }
};

}
