#pragma once
#include "events/offers/week/WeekreWardConfigManager.h"
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// One day in the week's window: a loaf with its rewards. It steams while it is being claimed, and is ticked afterwards.
class WeekRewardItem : public Component {
public:
    enum class GetRewardStateEnum { Normal, CanGetReward, GetReward, ComingReward };

    void OnCreate() override;
    void InitData(const Config::WeekRewardRewardConfig* day, int number);
    const Config::WeekRewardRewardConfig* Day() const { return config; }
    void UpdateState(GetRewardStateEnum next);

private:
    void UpdateSignDay();

    const Config::WeekRewardRewardConfig* config = nullptr;
    GetRewardStateEnum state = GetRewardStateEnum::Normal;
};

}
