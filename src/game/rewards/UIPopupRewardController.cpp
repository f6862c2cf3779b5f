#include "game/rewards/UIPopupRewardController.h"

#include "common/events/EventEnum.h"
#include "game/merge/model/MergeEvent.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "services/audio/AudioManager.h"

namespace Game {
namespace {

constexpr double untilFirst = 0.2, betweenSlots = 0.05;

// What the rewards come out of; the newcomer's room has a gift for each of its boxes.
const char* BoxOf(ShowRewardType type) {
    switch (type) {
        case ShowRewardType::Common:
        case ShowRewardType::Gladrun: return "icon-basket";
        case ShowRewardType::TaskBox: return "icon-parcel";
        default: return "icon-gift";
    }
}

constexpr auto RewardGroup = "Root/BgPopupBoand/rewardGroup", CollectButton = "Root/BgPopupBoand/getRward";

}

void UIPopupRewardController::PrivateAwake() {
    BindClick(CollectButton, [this] { Collect(); });
}

void UIPopupRewardController::OnOpen() {
    AudioManager::PlaySound(SoundId::RewardWindow);
    CurrencyGroupManager::Instance().SetCanvasSortOrder(GetCanvas()->Order() + 1);

    Child<Image>("Root/Box").SetSprite(Assets::FindSprite(BoxOf(args.type)));

    auto& row = Child<RewardRow>(RewardGroup);
    row.Show(args.rewards);
    size_t count = args.rewards.size();
    for (size_t i = 0; i < count; ++i) {
        Node* prize = &row.Slot(i).Child("Prize");
        After(this, untilFirst + static_cast<double>(i) * betweenSlots, [prize] { prize->SetActive(true); });
    }
    After(this, untilFirst + static_cast<double>(count) * betweenSlots,
          [this] { Child(CollectButton).SetActive(true); });
    EventEnum::REWARD_POPUP.Raise();
}

bool UIPopupRewardController::OnBack() {
    Collect();
    return true;
}

void UIPopupRewardController::Collect() {
    Node& button = Child(CollectButton);
    if (!button.IsActive()) return;
    button.SetActive(false);
    std::exchange(args.clickGetCall, {})();
    auto& row = Child<RewardRow>(RewardGroup);
    for (size_t i = 0; i < args.rewards.size(); ++i) row.Slot(i).Child("Prize").SetActive(false);
    // The next window opens when this one has gone and everything has landed, whichever comes last.
    auto next = [left = std::make_shared<int>(2)] {
        if (--*left == 0) CommonRewardManager::Instance().PopupCacheReward();
    };
    auto landed = [animEndCall = std::exchange(args.animEndCall, {}), next] {
        MergeEvent::MERGE_REWARD_REFRESH.Raise();
        animEndCall();
        next();
    };
    FlyObjectManager::Instance().FlyObject(row.Gains(), Unowned(landed));  // the flight outlasts this window
    args.expected.clear();
    AnimCloseWindow({this, next});
}

void UIPopupRewardController::OnCloseWindow(bool) {
    CurrencyGroupManager::Instance().RecoverCanvasSortOrder();
}

}
