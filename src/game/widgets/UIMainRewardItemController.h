#pragma once
#include "platform/core/Math.h"
#include "ui/windows/Window.h"

namespace Game {

struct MainRewardItemArgs {
    Callback<> onClickEnd;  // runs when the start button is pressed
};

// A reward box that flies from the window to the middle of the screen or to a target. Nothing in play opens it.
class UIMainRewardItemController : public Window<MainRewardItemArgs> {
public:
    static constexpr const char* Path = "Home/UIMainRewardItem";

    void RewardBoxShow(float moveTime) { RewardBoxHide({}, moveTime); }
    void RewardBoxHide(Vec3 targetPos, float moveTime);  // the target is a world position
    void UpdateUI() {}

    void PrivateAwake() override;
};

}
