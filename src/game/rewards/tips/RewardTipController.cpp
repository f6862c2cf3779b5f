#include "game/rewards/tips/RewardTipController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "common/view/FitInScreen.h"
#include "game/rewards/RewardRow.h"
#include "game/rewards/tips/TipAnchors.h"
#include "platform/core/Log.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/widgets/Text.h"

namespace Game {
namespace {

constexpr int mostColumns = 3;

// By TipDirection: the bubble's side that faces the thing, which way that is, how the tail is turned, and how far
// it reaches into the bubble to cover the rim. The bubble has a shadow below its lower rim.
constexpr struct {
    Vec2 side, towards;
    float angle, overlap;
} looks[] = {
    {{0.5f, 0}, {0, -1}, 0, 11}, {{0.5f, 1}, {0, 1}, 180, 5}, {{1, 0.5f}, {1, 0}, 90, 5}, {{0, 0.5f}, {-1, 0}, -90, 5}};

}

void RewardTipController::RegisterTips(Node& rect) {
    AllTipAnchors::Instance().rewardTips.Add(rect);
}

void RewardTipController::UnRegisterTips(const Node& rect) {
    AllTipAnchors::Instance().rewardTips.Remove(rect);
}

void RewardTipController::OnOpen() {
    const ResList& rewards = args.rewards;
    Node& root = Child("Root");
    Child<RewardRow>("Root").Show(rewards, {.info = PrizeInfo::Source, .alwaysCounts = true});
    auto& grid = root.Child<GridLayout>("");
    auto rules = grid.GetRules();
    rules.columns = std::clamp(static_cast<int>(rewards.size()), 1, mostColumns);
    grid.SetRules(rules);
    ShowCaption();

    root.SetLocalScale(1);
    FitIntoScreen();

    closing.Cancel();
    closing = After(this, tipShowTime, [this] {
        Log::Debug("=================RewardTipController  自动关闭");
        AnimCloseWindow();
    });
    EventEnum::REWARD_POPUP.Raise();
}

// The bubble grows around it.
void RewardTipController::ShowCaption() {
    constexpr int side = 18, below = 22, lineHeight = 36;
    Node* caption = Child("Root").Find("Caption");
    if (!caption) return;
    bool isShown = !args.caption.empty();
    caption->SetActive(isShown);
    auto& label = caption->Child<Text>("");
    label.SetText(args.caption);

    auto& grid = Child<GridLayout>("Root");
    auto rules = grid.GetRules();
    float rewards = static_cast<float>(rules.columns) * (rules.cellSize.x + rules.spacing.x) - rules.spacing.x;
    float missing = isShown ? std::max(label.PreferredSize().x - rewards, 0.f) : 0;
    rules.padding.left = rules.padding.right = side + static_cast<int>(missing / 2);
    rules.padding.bottom = below + (isShown ? lineHeight : 0);
    grid.SetRules(rules);
}

void RewardTipController::SetLocalScale(float localScale) {
    Child("Root").SetLocalScale({localScale, localScale, 1});
}

void RewardTipController::SetStaticScale(float staticScale) {
    constexpr float unitsPerWorldUnit = 100;
    GetNode().SetLocalScale(1);
    SetLocalScale(staticScale / unitsPerWorldUnit / GetNode().WorldScale().x);
    FitIntoScreen();
}

void RewardTipController::FitIntoScreen() {
    const auto& look = looks[static_cast<int>(args.direction)];
    Node& root = Child("Root");
    Node& tail = root.Child("Tail");
    float tailLength = tail.Size().y - look.overlap;
    root.SetPivot(look.side);
    root.SetPosition(args.position - Vec3(look.towards * (tailLength * root.WorldScale().x)));
    Vec3 moved = XUtility::SetUIRectInScreen(&root);

    // The tail stays where it pointed, as far as the bubble reaches.
    Vec2 along{look.towards.x == 0 ? 1.f : 0.f, look.towards.y == 0 ? 1.f : 0.f}, half = root.Size() / 2 - Vec2{40, 40};
    Vec2 back = -moved.XY() / root.WorldScale().x;
    tail.SetAnchors(look.side, look.side);
    tail.SetLocalAngle(look.angle);
    tail.SetAnchoredPosition(
        look.towards * (tailLength - tail.Size().y / 2) +
        Vec2{along.x * std::clamp(back.x, -half.x, half.x), along.y * std::clamp(back.y, -half.y, half.y)});
}

void RewardTipController::OnFrame() {
    if (!AllTipAnchors::Instance().rewardTips.IsPressedBeside(Child("Root"))) return;
    Log::Debug("=================RewardTipController  点击关闭");
    AnimCloseWindow();
}

}
