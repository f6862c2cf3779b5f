#pragma once
#include "decoration/world/streaming/ViewObjectPool.h"
#include "platform/time/Tween.h"

namespace Game {

// An arrow that fills up over a finger that keeps pressing a place. It sits on a pooled copy of its view.
class LongPressArrowComponent : public Component, public PoolableComponent {
public:
    static constexpr const char* ViewPath = "Prefabs/World/LongPressArrow";

    void Show(Vec2 screenPos);  // hides itself when it is full
    void Hide();

    void OnSpawn() override { Empty(); }
    void OnDespawn() override { Empty(); }

private:
    void Empty();
    Tween filling;
};

}
