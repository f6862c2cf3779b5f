#include "events/racing/rounds/views/SpeedRaceOpenBox.h"

#include <string>
#include <utility>

#include "common/events/EventEnum.h"
#include "events/racing/rounds/SpeedRaceModel.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

void ShowSpeedRacePlace(const Component& window, int place, std::string_view chests) {
    Node& view = window.GetNode();
    for (int chest : {1, 2, 3}) view.Child(chests).Child(std::to_string(chest)).SetActive(chest == place);
    view.Child<Text>("Root/Text")
        .SetText(
            LocalizationManager::Instance().GetLocalizedStringWithFormats("speed_race_place", std::to_string(place)));
    if (auto head = HeadIconUtils::GetMyHead()) view.Child<Image>("Root/Player/Head").SetSprite(head);
}

void SpeedRaceOpenBox::PrivateAwake() {
    BindClick("Root/ButtonClose", [this] { OnPress(); });
}

void SpeedRaceOpenBox::OnOpen() {
    constexpr double beforeFirstPress = 0.5;
    const SpeedRaceModel& race = Owner<SpeedRaceModel>();
    ShowSpeedRacePlace(*this, args.place, "Root/BoxGroup/Position");
    if (race.Edition().boxSound) AudioManager::PlaySound(*race.Edition().boxSound);
    if (args.grant == Grant::Now) race.GrantPrize(args.rewards);
    EventEnum::REWARD_POPUP.Raise();
    After(this, beforeFirstPress, [this] { ClickEnable = true; });
}

bool SpeedRaceOpenBox::OnBack() {
    OnPress();
    return true;
}

void SpeedRaceOpenBox::OnPress() {
    if (!std::exchange(ClickEnable, false)) return;
    if (std::exchange(_isFristClick, false))
        OpenBox();
    else
        Collect();
}

void SpeedRaceOpenBox::OpenBox() {
    constexpr float lidFlies = 0.44f, opening = 1;
    GetNode().Get<Animator>()->Play("OpenBox");
    AudioManager::PlaySound(SoundId::SurpriseWindow);
    Child("Root/Hint").SetActive(false);
    Child("Root/Reward").SetActive(true);
    Child<RewardRow>("Root/Reward").Show(args.rewards);
    Child<RewardRow>("Root/Reward").PopIn(lidFlies);
    After(this, opening, [this] {
        ClickEnable = true;
        Child("Root/Hint").SetActive(true);
        Child<Text>("Root/Hint").SetText(Localized("speed_race_tap_collect"));
        args.firstClickCall();
    });
}

// The main window leaves first, because it hides the counters and icons that the prize flies to.
void SpeedRaceOpenBox::Collect() {
    GetNode().Get<Animator>()->Play(UIAnimationConst::DisAppear);
    if (UIWindow* main = UIManager::Instance().GetOpenedWindowByPath(Owner<SpeedRaceModel>().Edition().windows.main))
        main->AnimCloseWindow();
    auto landed = [this] {
        Callback<> animEndCall = args.animEndCall;
        CloseNow();
        animEndCall();
        CommonRewardManager::Instance().PopupCacheReward();
    };
    args.expected.clear();
    FlyObjectManager::Instance().FlyObject(Child<RewardRow>("Root/Reward").Slots(),
                                           CurrencyGroupManager::Instance().Bar(), {this, landed});
}

}
