#pragma once
#include "config/FeatureConfig.h"
#include "game/economy/ResData.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Config {
struct NewbieRoomReawrd;
}

namespace Game {

// A box on the attic's bar. A tap on a closed one tells what it holds.
class NewbieRoomRewardItem : public Component {
public:
    void Init(const Config::NewbieRoomReawrd& reward);
    void RefreshStatus();

private:
    void InitRewardItem(Node& view, const ResData& prize);
    void OnBtn();
    void ShowTip();

    const Config::NewbieRoomReawrd* row = nullptr;
    TimerHandle closing;
};

}
