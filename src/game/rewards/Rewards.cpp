#include "game/rewards/Rewards.h"

#include "game/rewards/UICurrencyGroupController.h"
#include "game/rewards/UIPopupRewardController.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddRewardWindows() {
    UIManager::AddWindowClass<UICurrencyGroupController>(UINameConst::UICurrencyGroup);
    UIManager::AddWindowClass<UIPopupRewardController>(UINameConst::UIPopupReward);
}

}
