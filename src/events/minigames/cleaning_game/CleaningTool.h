#pragma once
// The tool of a painting step, attached to its view. It follows the finger, shows its effects and hums while it works,
// and goes back to its place when the finger lifts. The water gun stays where it is and aims at the finger.
#include <vector>

#include "events/minigames/cleaning_game/FlushGameConfigManager.h"
#include "framework/Game.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Game {

class CleaningTool : public Component {
public:
    void Enter(const Config::FlushGameStep& step, Callback<> entered);
    void Work(Vec2 pointer);  // screen pixels
    void Rest();

    bool IsWorking() const { return isWorking; }
    Vec3 TouchPoint() const;  // in the world

    void OnHide() override { Rest(); }

private:
    bool IsWaterGun() const;
    void GiveWay(Vec2 pointer);
    void Aim();

    const Config::FlushGameStep* step = nullptr;
    const char* workAnimation = "";
    Ref<SkeletonView> skeleton;
    Ref<Node> touchPoint;
    std::vector<Ref<Node>> effects;
    Vec3 restPosition, gunPosition;  // local, of the touch point and of the water gun
    bool isWorking = false;
};

}
