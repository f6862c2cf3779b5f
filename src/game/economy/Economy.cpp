#include "game/economy/Economy.h"

#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/EnergyTorrentWindows.h"
#include "game/merge/model/MergeManager.h"
#include "game/rewards/RewardTipController.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "game/rewards/UIPopupActivityUnCollectRewardController.h"
#include "game/rewards/UIPopupRewardController.h"
#include "services/analytics/GameBIManager.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddEconomy() {
    UIManager::AddWindowClass<UICurrencyGroupController>(UINameConst::UICurrencyGroup);
    UIManager::AddWindowClass<UIPopupRewardController>(UINameConst::UIPopupReward);
    UIManager::AddWindowClass<UIPopupActivityUnCollectRewardController>(UINameConst::UIPopupActivityUnCollectReward);
    UIManager::AddWindowClass<RewardTipController>(UINameConst::UICommonNormalBox);
    UIManager::AddWindowClass<UIPopupEnergyTorrentStartController>(UINameConst::UIPopupEnergyTorrentStart);
    UIManager::AddWindowClass<UIPopupEnergyTorrentMainController>(UINameConst::UIPopupEnergyTorrentMain);
    AutoPopUpUIQueue::AddPopUp("EnergyTorrentModel.CanShowUI", [] { return EnergyTorrentModel::Instance().CanShowUI(); },
                               AutoPopUpUIQueue::UINames{std::string(UINameConst::UIPopupEnergyTorrentStart)});

    GameBIManager::Instance().boardRoom = [] {
        constexpr auto main = MergeBoardEnum::Main;
        MergeManager& merge = MergeManager::Instance();
        return GameBIManager::BoardRoom{merge.GetBagCount(main), merge.GetBagCapacity(main), MergeManager::LeftEmptyGridCount(main)};
    };
}

}
