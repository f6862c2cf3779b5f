#include "decoration/world/camera/WorldTouch.h"

#include "common/events/EventEnum.h"
#include "decoration/world/model/DecoManager.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Screen.h"

namespace Game {

namespace {

constexpr double ARROW_TIP_SHOW_DELTA = 0.3, LONG_PRESS_DELTA = 0.5;
constexpr float TouchTolerance = 20;  // layout units

}

void WorldTouch::Update() {
    const std::vector<Platform::Touch>& touches = Input::Touches();
    if (status == TouchStatus::None && !Input::WentDown()) return;
    if (Input::IsLocked() || DecoManager::Instance().IsPauseMove() || Input::IsOverWidget()) return;
    if (status == TouchStatus::LongPress) {
        status = TouchStatus::None;
        return world.Select(world.SelectedNode, 0, /*fromFirstBuy=*/false);
    }
    // The finger was lifted while this step was skipped, or a second one has made it a pinch.
    if (touches.size() != 1 || touches[0].phase == TouchPhase::Cancelled) return EndEarly();
    const Platform::Touch& touch = touches[0];
    if (touch.phase == TouchPhase::Began) return Begin(touch.position);

    double held = Clock::GameTime() - startTime;
    if (!TouchValidTest(touch.position)) {
        EndEarly();
    } else if (status == TouchStatus::ArrowTip && held >= LONG_PRESS_DELTA) {
        status = TouchStatus::LongPress;
    } else if (touch.phase == TouchPhase::Ended) {
        Tap();
    } else if (status == TouchStatus::Begin && held >= ARROW_TIP_SHOW_DELTA && held < LONG_PRESS_DELTA) {
        status = TouchStatus::ArrowTip;
        if (world.SelectedNode) EventEnum::SHOW_OR_HIDE_LONG_PRESS_ARROW.Post(/*shown=*/true, startPosition);
    }
}

void WorldTouch::Begin(Vec2 position) {
    status = TouchStatus::Begin;
    startPosition = position;
    startTime = Clock::GameTime();
    world.SelectedArea = nullptr;
    DecoNode* picked = nullptr;
    for (DecoArea& area : world.AreaDict()) {
        if (!area.TouchTest(position)) continue;
        world.SelectedArea = &area;
        if ((picked = area.NodeTouchTest(position))) break;
    }
    world.SelectedNode = picked && picked->IsOwned() ? picked : nullptr;
    if (world.SelectedNode) EventEnum::HIDE_NODE_BUY.Post();
}

// The arrow would go on filling up over a place that nobody presses any longer.
void WorldTouch::EndEarly() {
    if (std::exchange(status, TouchStatus::None) == TouchStatus::ArrowTip && world.SelectedNode)
        EventEnum::SHOW_OR_HIDE_LONG_PRESS_ARROW.Post(/*shown=*/false, startPosition);
}

void WorldTouch::Tap() {
    EndEarly();
    if (world.SelectedNode) world.SelectedNode->OnTap();
}

bool WorldTouch::TouchValidTest(Vec2 position) const {
    return (position - startPosition).Length() < TouchTolerance * Screen::PixelsPerUnit();
}

}
