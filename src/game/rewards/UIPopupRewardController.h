#pragma once
#include "game/rewards/CommonRewardManager.h"
#include "ui/windows/Window.h"

namespace Game {

// The window that shows up to eight rewards and sends them on their way. CommonRewardManager opens it.
class UIPopupRewardController : public Window<CommonRewardManager::Page> {
public:
    static constexpr size_t mostRewards = 8;

    void PrivateAwake() override;
    bool OnBack() override;
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;
    void Collect();
};

}
