#include "game/economy/Economy.h"

#include "config/global/GlobalConfigManager.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/EnergyTorrentWindows.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/rewards/LevelWindows.h"
#include "game/rewards/RewardRow.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "game/rewards/UIPopupActivityUnCollectRewardController.h"
#include "game/rewards/UIPopupRewardController.h"
#include "game/rewards/chest/UIGameGetRewardController.h"
#include "game/rewards/chest/UIPopupBoxController.h"
#include "game/rewards/tips/RewardTipController.h"
#include "game/rewards/tips/RewardTopTipController.h"
#include "game/rewards/tips/UISurperiseBoxTipController.h"
#include "platform/core/Clock.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddEconomy(Feature& feature) {
    RegisterComponents<RewardRow>();
    constexpr int hour = 3600, anItem = 11003;
    const ResList sample = {{UserData::Coin, 12'500},
                            {UserData::Diamond, 40},
                            {UserData::Energy, 100},
                            {UserData::Infinity_Energy, hour},
                            {anItem, 2}};
    feature.Window<UICurrencyGroupController>(UINameConst::UICurrencyGroup);
    feature.Window<UIPopupRewardController>(UINameConst::UIPopupReward, {.rewards = sample});
    feature.Window<UIPopupMergeLevelTipsController>(UINameConst::UIPopupMergeLevelTips);
    feature.Window<UIPopupMergeLevelTipsShowController>(UINameConst::UIPopupMergeLevelTipsShow);
    feature.Window<UIPopupActivityUnCollectRewardController>(UINameConst::UIPopupActivityUnCollectReward,
                                                             {.rewards = sample, .event = "The Midnight Roundabout"});
    feature.Window<RewardTipController>(UINameConst::UICommonNormalBox, {.rewards = sample});
    feature.Window<RandomRewardTipController>(UINameConst::UICommonRandomBox,
                                              {.rewards = {{UserData::Coin, 100, 2'500}, {anItem, 1, 3}}});
    feature.Window<UISurpriseBoxRewardTipController>(UINameConst::UISurpriseBoxRewardTip, {.itemBoxId = 5601});
    feature.Window<UISurperiseBoxTipController>(UINameConst::UISurperiseBoxTip);
    feature.Window<UIGameGetRewardController>(UINameConst::UIGameGetReward, {.rewards = sample});
    feature.Window<UIPopupBoxController>(UINameConst::UIPopupBox);
    feature.Window<UIPopupEnergyTorrentStartController>(UINameConst::UIPopupEnergyTorrentStart);
    feature.Window<UIPopupEnergyTorrentMainController>(UINameConst::UIPopupEnergyTorrentMain);
    feature.Window<UIEnergyTorrentTipsController>(UINameConst::UIEnergyTorrentTips);
    feature.Add(AutoPopUp{.name = "EnergyTorrentModel.CanShowUI",
                          .popAction = [] { return EnergyTorrentModel::Instance().CanShowUI(); },
                          .needsNoEvent = true});

    feature.SubSystem<UserData>(SubSystemOrder::UserData);
}

void RunOnce() {
    ExperenceModel::CorrectLv();
    auto& home = SavedHome();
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
