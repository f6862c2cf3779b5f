#pragma once
#include "game/rewards/CommonRewardManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// The window that shows up to eight rewards and sends them on their way. CommonRewardManager opens it.
class UIPopupRewardController : public UIWindowController {
public:
    static constexpr size_t mostRewards = 8;

    void Show(CommonRewardManager::Page next);

    void PrivateAwake() override;
    bool OnBack() override;
    void OnCloseWindow(bool destroy) override;

private:
    void Collect();

    CommonRewardManager::Page page;
    std::vector<Node*> slots;  // one for each reward
};

}
