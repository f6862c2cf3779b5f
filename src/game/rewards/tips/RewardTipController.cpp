#include "game/rewards/tips/RewardTipController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "game/rewards/RewardRow.h"
#include "game/rewards/tips/TipAnchors.h"
#include "game/rewards/tips/TipPlace.h"
#include "platform/core/Log.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/widgets/Text.h"

namespace Game {
namespace {

constexpr int mostColumns = 3;

}

void RewardTipController::ShowAbove(const Node& box, const ResList& rewards) {
    const Vec3 aboveMiddle{0, 30};
    CommonRewardManager::Instance().ShowNormalBoxReward(box.ToWorld(aboveMiddle), rewards, TipDirection::Top);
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
    if (args.closesByItself)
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
    PlaceTip(Child("Root"), Child("Root/Tail"), args.position, args.direction);
}

void RewardTipController::OnFrame() {
    if (!AllTipAnchors::Instance().rewardTips.IsDismissed(Child("Root"))) return;
    Log::Debug("=================RewardTipController  点击关闭");
    AnimCloseWindow();
}

}
