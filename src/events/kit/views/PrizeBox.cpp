#include "events/kit/views/PrizeBox.h"

#include <algorithm>
#include <string>
#include <utility>

#include "common/events/EventEnum.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void ShowLook(Node& group, int look) {
    for (int i = 1; Node* child = group.Find(std::to_string(i)); ++i) child->SetActive(i == look);
}

void ShowBox(Node& group, int place) {
    ShowLook(group, std::min(place, static_cast<int>(group.Children().size())));
}

void PrizeBox::PrivateAwake() {
    BindGoOn("Root/ButtonClose", [this] { OnPress(); });
}

void PrizeBox::OnOpen() {
    constexpr double beforeFirstPress = 0.5;
    if (args.look > 0) ShowBox(Child("Root/BoxGroup/Position"), args.look);
    EventEnum::REWARD_POPUP.Raise();
    After(this, beforeFirstPress, [this] { canGoOn = true; });
}

void PrizeBox::OnPress() {
    if (std::exchange(isOpen, true))
        Collect();
    else
        OpenBox();
}

void PrizeBox::OpenBox() {
    constexpr float lidFlies = 0.44f, opening = 1;
    Child<Animator>("").Play("OpenBox");
    AudioManager::PlaySound(SoundId::SurpriseWindow);
    Child("Root/Hint").SetActive(false);
    Child("Root/Reward").SetActive(true);
    Child<RewardRow>("Root/Reward").Show(args.rewards);
    Child<RewardRow>("Root/Reward").PopIn(lidFlies);
    After(this, opening, [this] {
        canGoOn = true;
        Child("Root/Hint").SetActive(true);
        Child<Text>("Root/Hint").SetText(Localized("speed_race_tap_collect"));
        args.opened();
    });
}

void PrizeBox::Collect() {
    OnCollect();
    FlyObjectManager::Instance().FlyObject(Child<RewardRow>("Root/Reward").Slots(),
                                           CurrencyGroupManager::Instance().Bar());
    args.expected.Release();  // the flights hold the counters back from here on
    AnimCloseWindow({&FlyObjectManager::Instance(), [collected = args.collected] {
                         collected();
                         CommonRewardManager::Instance().PopupCacheReward();
                     }});
}

}
