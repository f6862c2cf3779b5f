#include "home/popups/UIPopupDiamondRewardController.h"

#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "liveops/groups/UserGroupManager.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void UIPopupDiamondRewardController::PrivateAwake() {
    AdConfigHandle& ads = AdConfigHandle::Instance();
    auto& icon = Child<Image>("Root/MidGroup/RewardGroup/Icon");
    auto& amount = Child<Text>("Root/MidGroup/RewardGroup/Text");
    auto gift = ads.GetBonus(constPlaceId);
    icon.GetNode().SetActive(!gift.empty());
    if (gift.empty()) return Child("Root/PlayButton").SetActive(false);  // nobody watches a video for nothing
    icon.SetSprite(UserData::GetResourceIcon(gift[0].id));
    amount.SetText(Utils::FormatNumber(gift[0].count));

    auto onVideoEnd = [this](bool watched) {
        if (watched) CloseNow();
    };
    RewardedVideos::Get().MakeButton(Child("Root/PlayButton"), {.placement = constPlaceId,
                                                                .style = RewardedVideos::ButtonStyle::Disable,
                                                                .done = {this, onVideoEnd},
                                                                .paysBonus = true});

    int group = UserGroupManager::Instance().SubUserGroup();
    const Ad::RVAd* video = ads.GetRvAd(group, constPlaceId);
    if (!video || video->Bonus <= 0) return;
    auto bonus = ads.GetBonus(int(video->Bonus));
    if (bonus.empty()) return Log::Error("bonus is null {0}\t{1}", group, constPlaceId);
    amount.SetText(Utils::FormatNumber(bonus[0].count));
}

}
