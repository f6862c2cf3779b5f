#include "events/racing/order/OrderRacingPopups.h"

#include <string>

#include "common/events/EventEnum.h"
#include "events/kit/guides/WindowLessons.h"
#include "events/racing/order/OrderRacingConfigManager.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconNode.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

// --- The start

void UIPopupOrderRacingStartController::PrivateAwake() {
    EventNotice::PrivateAwake();
    Node* button = &Child("Root/Button");
    GuideSubSystem::Instance().RegisterTarget(OrderRacingPlay, button, {.topLayers = {button}});
}

void UIPopupOrderRacingStartController::OnOpen() {
    constexpr double beforeLesson = 0.5;
    if (const OrderRacingModel::Row* next = OrderRacingModel::Instance().NextRound())
        Child<RewardRow>("Root/Rewards").Show({next->Pool()});
    TeachAfter(*this, beforeLesson, [] { GuideSubSystem::Instance().Trigger(OrderRacingStart); });
}

void UIPopupOrderRacingStartController::OnButton() {
    AnimCloseWindow([] {
        OrderRacingModel::Instance().JoinOrInitRacing();
        OrderRacingModel::Instance().TryOpenMain();
    });
}

// --- The prize

void UIOrderRacingOpenBoxController::PrivateAwake() {
    BindGoOn("Root/ButtonClose", [this] { Collect(); });
}

void UIOrderRacingOpenBoxController::OnOpen() {
    constexpr double beforePress = 0.5;
    EventEnum::REWARD_POPUP.Raise();
    Child<HeadIconNode>("Root/Content/MineHead/HeadIconNode")
        .SetAvatarViewState(HeadIconUtils::GetMyViewState(), HeadIconUtils::LeaderBoardPlayerDefaultFrameId);
    ShowPartners();
    for (const char* path : {"Root/TopGroup/IconItem/Icon", "Root/Content/Reward/Icon"})
        Child<Image>(path).SetSprite(UserData::GetResourceIcon(args.share.id));
    Child<Text>("Root/TopGroup/IconItem/Text").SetText(Utils::FormatNumber(args.pool.count));
    Child<Text>("Root/Content/Reward/Text").SetText(Utils::FormatNumber(args.share.count));
    Child<Text>("Root/Content/Text").SetText(Localized("order_race_shared", std::to_string(args.partners.size())));
    After(this, beforePress, [this] { canGoOn = true; });
}

void UIOrderRacingOpenBoxController::ShowPartners() {
    Node& row = Child("Root/Content/PlayerHeadScroll View/Viewport/Content");
    Node* sample = row.Find("HeadIconNode");
    if (!sample) return;  // the view is broken
    sample->SetActive(false);
    for (const Racer& racer : args.partners) {
        Node* head = Node::Copy(*sample, &row);
        head->SetActive(true);
        head->Require<HeadIconNode>()->SetAvatarViewState(HeadIconUtils::GetViewState(*racer),
                                                          HeadIconUtils::LeaderBoardPlayerDefaultFrameId);
    }
}

// The windows leave first, because they darken the counters that the prize flies to.
void UIOrderRacingOpenBoxController::Collect() {
    auto landed = [this] {
        CloseNow();
        CommonRewardManager::Instance().PopupCacheReward();
    };
    if (UIWindow* main = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIOrderRacingMain))
        main->AnimCloseWindow();
    Child<Animator>("").Play(UIAnimationConst::DisAppear);
    FlyObjectManager::Instance().FlyCurrency(
        CurrencyGroupManager::Instance().Bar(), args.share, Child("Root/Content/Reward/Icon").Position(),
        {.time = 0.5f, .showNum = true, .showEffect = true, .delayTime = 0.05f}, {this, landed});
    args.expected.Release();
}

}
