#include "decoration/world/ui/GiftBar.h"

#include "common/view/ShieldButtonOnClick.h"
#include "game/rewards/Prize.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void GiftBar::OnCreate() {
    Child<Button>("Slider/Icon").clicked.Add({this, &GiftBar::OnClickReward});
    CommonUtils::SetShieldButUnEnable(&Child("Slider/Icon"));
    SetRewardShow(false);
}

float GiftBar::ShareOf(int finished, int required) {
    return required < 1 ? 1 : static_cast<float>(finished) / static_cast<float>(required);
}

void GiftBar::ShowCounts(int finished, int required) {
    Child<Text>(FinishedCount).SetText(Utils::FormatNumber(finished));
    Child<Text>("Slider/Icon/count/Text").SetText(Utils::FormatNumber(required));
}

void GiftBar::ShowRewards(const ResList& rewards) {
    size_t index = 0;
    for (const char* name : {"BubbleGroup/BubbleItem", "BubbleGroup/BubbleItem1", "BubbleGroup/BubbleItem2"}) {
        Child(name).SetActive(index < rewards.size());
        if (index < rewards.size()) ShowPrize(Child(name), rewards[index++]);
    }
    MarkTaken(rewards.empty());
    SetCanClick(!rewards.empty());
    Child<Button>("Slider/Icon").SetInteractable(canClick);
}

void GiftBar::MarkTaken(bool taken) {
    Child("Slider/Icon/Gift/Taken").SetActive(taken);
}

void GiftBar::SetCanClick(bool value) {
    canClick = value;
    if (!canClick) SetRewardShow(false);
}

void GiftBar::OnClickReward() {
    constexpr double seconds = 3;
    if (!canClick) return;
    SetRewardShow(!isShowReward);
    if (isShowReward) autoHide = After(this, seconds, [this] { SetRewardShow(false); });
}

void GiftBar::SetRewardShow(bool isShow) {
    autoHide.Cancel();
    isShowReward = isShow;
    Child("BubbleGroup").SetActive(isShow);
}

}
