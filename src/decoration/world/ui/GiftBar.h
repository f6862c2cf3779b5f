#pragma once
#include "game/economy/ResData.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

// The bar above a choice on the lane or in a room: how much is done, how much the next gift needs, and in a bubble that
// opens for some seconds at a tap, what is in that gift.
class GiftBar : public Component {
public:
    void OnCreate() override;
    void SetRewardShow(bool isShow);  // the bubble
    void SetCanClick(bool value);     // hides the bubble too
    void OnClickReward();

protected:
    static constexpr auto FinishedCount = "Slider/DecorationIcon/Text";

    static float ShareOf(int finished, int required);  // 1 when there is no further gift
    void ShowCounts(int finished, int required);
    void ShowRewards(const ResList& rewards);  // none: the last gift has been taken, and no tap opens it
    void MarkTaken(bool taken);

private:
    bool isShowReward = false, canClick = true;
    TimerHandle autoHide;
};

}
