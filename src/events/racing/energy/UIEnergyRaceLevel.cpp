#include "events/racing/energy/UIEnergyRaceLevel.h"

#include <string>

#include "game/economy/UserData.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/audio/SoundId.h"
#include "services/localization/LocalizationManager.h"
#include "services/view/PlayAnimation.h"

namespace Game {

Node& UIEnergyRaceLevel::GetSeatsTrans(int seat) const {
    return Child(Format("HeadGroup/Play{0}", seat));
}

// --- The prize

void UIEnergyRaceLevel::SetReward(const ResData& reward) {
    Child<Text>("RewardItem/Label").SetText(Utils::FormatNumber(reward.count));
    Child<Image>("RewardItem/Icon").SetSprite(UserData::GetResourceIcon(reward.id));
}

void UIEnergyRaceLevel::SetRewardState(bool isShow) {
    Child("RewardItem").SetActive(isShow);
}

Vec3 UIEnergyRaceLevel::RewardPosition() const {
    return Child("RewardItem/Icon").Position();
}

// --- The free places

void UIEnergyRaceLevel::HideRemainingNum() {
    Child("PeopleGroup").SetActive(false);
    shownPlaces = 0;
}

void UIEnergyRaceLevel::SetRemainingNumTxt(int num) {
    Node& bubble = Child("PeopleGroup");
    Child<Text>("PeopleGroup/Root/Text").SetText(Format(Localized("energy_race_places"), num));
    if (num > 0) {
        if (shownPlaces == 0) AudioManager::PlaySound(SoundId::EnergyRacePlaces);
        bubble.SetActive(true);
    } else if (shownPlaces > 0) {
        constexpr double zeroIsSeen = 1;
        After(this, zeroIsSeen, [this] {
            XUtility::PlayAnimation(Child("PeopleGroup").Get<Animator>(), "Disappear", {this, [this] {
                                                                                            if (shownPlaces == 0)
                                                                                                HideRemainingNum();
                                                                                        }});
        });
    }
    shownPlaces = num;
}

// --- The bale

void UIEnergyRaceLevel::ResetAnimator() {
    Child<Animator>("").Play("Normal");
}

void UIEnergyRaceLevel::HideAnimatorState() {
    Child<Animator>("").Play("Disappear_normal");
}

void UIEnergyRaceLevel::HideAnimator() {
    Child<Animator>("").Play("Disappear");
    AudioManager::PlaySound(SoundId::EnergyRaceOut);
}

}
