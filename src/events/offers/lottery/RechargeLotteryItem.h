#pragma once
#include "events/offers/lottery/RechargeLotteryConfigManager.h"
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// One slot of the wheel: a parcel with its prize, the running light, and a tick once it is won.
class RechargeLotteryItem : public Component {
public:
    void Init(const Config::RechargeLotteryReward& slot);
    void SetFinish(bool isFinished);
    // The light comes on and fades, or goes out and comes back.
    enum class Light { On, Off };
    void Show(Light light, float seconds);
    void ShowFinal(float seconds);  // blinks three times and stays lit

private:
    Node& ResetLight(float alpha);
};

}
