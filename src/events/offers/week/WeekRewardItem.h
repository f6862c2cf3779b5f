#pragma once
#include "events/offers/week/WeekreWardConfigManager.h"
#include "framework/Game.h"
#include "game/economy/ResData.h"
#include "platform/scene/Component.h"

namespace Game {

// One day in the week's window: a loaf with its rewards. It steams while it is being claimed, and is ticked afterwards.
class WeekRewardItem : public Component {
public:
    enum class GetRewardStateEnum { Normal, CanGetReward, GetReward, ComingReward };
    enum class Shows { Nothing, OwnPopUp };

    void OnCreate() override;
    void InitData(const Config::WeekRewardRewardConfig* day, int number);
    const Config::WeekRewardRewardConfig* Day() const { return config; }
    // CanGetReward claims the day at once.
    void UpdateState(GetRewardStateEnum next, Shows shows = Shows::Nothing);

private:
    void GetReward(Shows shows);
    void UpdateSignDay();
    void ShowState(GetRewardStateEnum next);

    const Config::WeekRewardRewardConfig* config = nullptr;
    GetRewardStateEnum state = GetRewardStateEnum::Normal;
};

}
