#pragma once
#include "framework/Game.h"
#include "game/economy/ResData.h"
#include "platform/scene/Component.h"

namespace Game {

// One cell of the surprise box tip. Its info button explains an item, or lists what a random box may hold.
class RewardTopItem : public Component {
public:
    void Init(const ResData& reward);

    void OnCreate() override;

private:
    void ShowInfo();

    ResData resData;
};

}
