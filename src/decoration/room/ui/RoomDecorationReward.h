#pragma once
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

// The gift at the end of a room's progress bar. When its box opens, it leaves the bar until the next node is chosen.
class RoomDecorationReward : public Component {
public:
    void ShowDecorationReward(const ResList& rewards, Callback<> endCall, Callback<> clickCall);
    void PlayNormalAnim();

    void OnCreate() override;

private:
    void BringHomeBack();

    Vec2 restingPlace;
    TimerHandle homeReturn;
};

}
