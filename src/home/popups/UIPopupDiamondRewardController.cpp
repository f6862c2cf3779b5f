#include "home/popups/UIPopupDiamondRewardController.h"

#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdConfigHandle.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void UIPopupDiamondRewardController::PrivateAwake() {
    auto closeIfWatched = [this](bool watched) {
        if (watched) CloseNow();
    };
    RewardedVideos::Get().MakeButton(Child("Root/PlayButton"), {.placement = constPlaceId,
                                                                .style = RewardedVideos::ButtonStyle::Disable,
                                                                .done = {this, closeIfWatched},
                                                                .paysBonus = true});
    ShowBonus();
    Every(this, "Bonus", 1, 1, [this] { ShowBonus(); });  // the operator may change it meanwhile
}

void UIPopupDiamondRewardController::ShowBonus() {
    const auto bonus = AdConfigHandle::Instance().GetBonus(constPlaceId);
    Child("Root/MidGroup/RewardGroup").SetActive(!bonus.empty());
    if (bonus.empty()) return Child("Root/PlayButton").SetActive(false);  // nobody watches a video for nothing
    Child<Image>("Root/MidGroup/RewardGroup/Icon").SetSprite(UserData::GetResourceIcon(bonus[0].id));
    Child<Text>("Root/MidGroup/RewardGroup/Text").SetText(Utils::FormatNumber(bonus[0].count));
}

}
