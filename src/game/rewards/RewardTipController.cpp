#include "game/rewards/RewardTipController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "common/view/FitInScreen.h"
#include "game/rewards/RewardRow.h"
#include "platform/input/Input.h"
#include "platform/scene/LayoutGroup.h"
#include "ui/windows/UIRoot.h"

namespace Game {
namespace {

constexpr int mostColumns = 3;
constexpr double showTime = 3;

// By TipDirection: the bubble's side that faces the thing, which way that is, and how the tail is turned.
constexpr struct {
    Vec2 side, towards;
    float angle;
} looks[] = {{{0.5f, 0}, {0, -1}, 0}, {{0.5f, 1}, {0, 1}, 180}, {{1, 0.5f}, {1, 0}, 90}, {{0, 0.5f}, {-1, 0}, -90}};

}

void RewardTipController::OnOpen() {
    const auto& [position, rewards, direction] = args;
    Node& root = Child("Root");
    Child<RewardRow>("Root").Show(rewards);
    auto* grid = root.Get<GridLayout>();
    auto rules = grid->GetRules();
    rules.columns = std::clamp(static_cast<int>(rewards.size()), 1, mostColumns);
    grid->SetRules(rules);

    const auto& look = looks[static_cast<int>(direction)];
    Node& tail = root.Child("Tail");
    float tailLength = tail.Size().y - 6;  // it begins below the bubble's edge
    root.SetLocalScale(1);
    root.SetPivot(look.side);
    root.SetPosition(position - Vec3(look.towards * (tailLength / 100)));
    Vec3 moved = XUtility::SetWidgetRectInScreen(&root);

    // The tail stays where it pointed, as far as the bubble reaches.
    Vec2 along{look.towards.x == 0 ? 1.f : 0.f, look.towards.y == 0 ? 1.f : 0.f}, half = root.Size() / 2 - Vec2{40, 40};
    Vec2 back = -moved.XY() * 100;
    tail.SetAnchors(look.side, look.side);
    tail.SetLocalAngle(look.angle);
    tail.SetAnchoredPosition(look.towards * (tailLength / 2) + Vec2{along.x * std::clamp(back.x, -half.x, half.x),
                                                                    along.y * std::clamp(back.y, -half.y, half.y)});

    closing.Cancel();
    closing = After(this, showTime, [this] { AnimCloseWindow(); });
    EventEnum::REWARD_POPUP.Raise();
}

void RewardTipController::OnFrame() {
    Vec2 where;
    if (Input::WentDown(&where) && !UIRoot::Instance().IsPointInArea(where, Child("Root"))) AnimCloseWindow();
}

}
