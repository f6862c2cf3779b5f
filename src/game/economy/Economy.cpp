#include "game/economy/Economy.h"

#include "config/global/GlobalConfigManager.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/EnergyTorrentWindows.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/LevelWindows.h"
#include "game/rewards/RewardTipController.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "game/rewards/UIPopupActivityUnCollectRewardController.h"
#include "game/rewards/UIPopupRewardController.h"
#include "platform/core/Clock.h"
#include "protocol/EventNames.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddEconomy(Feature& feature) {
    UIManager::AddWindowClass<UICurrencyGroupController>(UINameConst::UICurrencyGroup);
    UIManager::AddWindowClass<UIPopupRewardController>(UINameConst::UIPopupReward);
    UIManager::AddWindowClass<UIPopupMergeLevelTipsController>(UINameConst::UIPopupMergeLevelTips);
    UIManager::AddWindowClass<UIPopupMergeLevelTipsShowController>(UINameConst::UIPopupMergeLevelTipsShow);
    UIManager::AddWindowClass<UIPopupActivityUnCollectRewardController>(UINameConst::UIPopupActivityUnCollectReward);
    UIManager::AddWindowClass<RewardTipController>(UINameConst::UICommonNormalBox);
    UIManager::AddWindowClass<UIPopupEnergyTorrentStartController>(UINameConst::UIPopupEnergyTorrentStart);
    UIManager::AddWindowClass<UIPopupEnergyTorrentMainController>(UINameConst::UIPopupEnergyTorrentMain);
    AutoPopUpUIQueue::AddPopUp(
        "EnergyTorrentModel.CanShowUI", [] { return EnergyTorrentModel::Instance().CanShowUI(); },
        AutoPopUpUIQueue::UINames{std::string(UINameConst::UIPopupEnergyTorrentStart)});

    feature.SubSystem<UserData>(SubSystemOrder::UserData);
    feature.OnLoad(LoadStep::NewPlayer, RunOnce);
    feature.OnPlayerChanged([] { CommonRewardManager::Instance().ForgetCachedReward(); });
}

void RunOnce() {
    auto& home = StorageManager::GetStorage<StorageHome>();
    if (!home.recored.TryAdd("runonce_init", "runonce_init")) return;
    home.localFirstRunTimeStamp = Clock::DeviceMs();

    auto amount = [](const char* key) { return Config::GlobalConfigManager::GetNumValue(key); };
    auto reason = [](const char* what) {
        ItemChangeReasonArgs why = Protocol::ITEM_CHANGE_REASON_CREATE_PROFILE;
        why.data1 = what;
        return why;
    };
    constexpr int usualEnergy = 50;
    int energy = amount("InitEnergy");
    UserData::Instance().AddRes(UserData::Coin, amount("InitCoin"), reason("Coin"));
    UserData::Instance().AddRes(UserData::Diamond, amount("InitDiamond"), reason("Diamond"));
    EnergyModel::Instance().AddEnergy(energy == 0 ? usualEnergy : energy, reason("Energy"));
    StorageManager::Instance().SaveToLocal();
}

}
