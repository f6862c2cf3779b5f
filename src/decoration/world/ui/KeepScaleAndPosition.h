#pragma once
#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// Keeps its node at the same apparent size and offset while the parent is scaled, such as a label on a world object.
class KeepScaleAndPosition : public Component {
public:
    // Takes the present state as the one to keep.
    void UpdateScale() {
        const Node& own = GetNode();
        if (!own.Parent()) return;
        localScale = own.LocalScale();
        parentScale = own.Parent()->LocalScale();
        localPosition = own.LocalPosition();
    }

    void OnCreate() override {
        if (!std::exchange(isInit, true)) UpdateScale();
    }
    void OnLate() override {
        Node& own = GetNode();
        if (!own.Parent()) return;
        Vec3 now = own.Parent()->LocalScale();
        auto ratio = [](float kept, float current) { return current == 0 ? 1 : kept / current; };
        Vec3 by{ratio(parentScale.x, now.x), ratio(parentScale.y, now.y), ratio(parentScale.z, now.z)};
        own.SetLocalScale(Vec3{localScale.x * by.x, localScale.y * by.y, localScale.z * by.z});
        own.SetLocalPosition({localPosition.x * by.x, localPosition.y * by.y, localPosition.z * by.z});
    }

private:
    Vec3 localScale{1, 1, 1}, parentScale{1, 1, 1}, localPosition;
    bool isInit = false;  // a copy keeps what its source has captured
};

}
