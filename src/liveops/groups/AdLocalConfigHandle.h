#pragma once
// Sorts the player into a local ad group, the number that selects the rows of the ad configuration. The entry group
// follows from campaign, country and platform. Afterwards purchases move the player at once, and play moves the player
// when a counter reaches one of the group's exit thresholds.
#include <string>

#include "framework/Game.h"
#include "framework/Manager.h"

namespace Config {
struct TableShop;
}
namespace Sdk {
class StorageAdConfigLocal;
struct ConfigHubUpdatedEvent;
}

namespace Game {

namespace Ad {
struct UserTypeConfig;
}

enum class AdLocalDataType : int { CompletedOrder, CloseShop, SkipRv, CostEnergy };

class AdLocalConfigHandle : public Manager<AdLocalConfigHandle> {
public:
    static constexpr int FallbackFreeGroup = 901, FallbackPayGroup = 902;
    static constexpr int RecordPayDay = 30, RecordSinglePayNum = 10;

    static StorageAdConfigLocal& Storage();

    // The rule tables.
    void InitConfig();
    void InitServerConfig();
    bool IsInitConfig = false;

    // Entering a group.
    void TryInitLastLoginTime();  // after a login
    void InitGroup();             // on every home entry
    int GetServerUserGroup() const;

    // What moves the player. For SkipRv, `isSkipRv` false means that the offer was taken, which restarts the count.
    void RefreshJudgingData(AdLocalDataType dataType, int add = 1, bool isSkipRv = true);
    void RefreshAdPlayNum(bool isRv);
    static bool HasMetAdBreak();  // whether the player has ever sat through one
    void OnPaySuccess(const Config::TableShop& shopCfg);

    // The pay level of the offers, from the largest of the last ten payments.
    int GetPayLevelTest2Id() const;
    float GetDayAveragePayment(int days) const;  // over the days with a payment

    // The play time between two passive interstitials.
    void StartPassInGamePlayTime(bool isReset);
    void PausePassInGamePlayTime(bool pause);
    void StopPassInGamePlayTime();
    float GetPassInGamePlayTime() const;

    // For the debug panel.
    bool IsDebug = false, IsDebugPayLevel = false, IsDebugPayLevel2 = false, IsDebugPayLevelForceIos = false;
    bool IsDebugBubble = false, IsForcePayLevel = false;
    int ForcePayLevelId = 1;
    void SetOneDayPayNumDebug(float pay);
    void AddActiveDayDebug(int days = 1);
    void SetGroupDebug(int group);
    void ClearCurDayDataDebug();
    void ClearDataDebug();

    void InitImmediately() override;

private:
    void OnServerText(const std::string& text);
    void OnConfigHubUpdated(const ConfigHubUpdatedEvent&);
    bool TryAssignOldSaveByPay();

    void TryRefreshData();
    void CheckRefreshLastData();
    void CheckGamePlayTime();

    void TrySwitchGroup();
    void PayTrySwitchGroup();
    const Ad::UserTypeConfig* PayGroupExit(const Ad::UserTypeConfig& current) const;
};

}

extern template class Framework::Manager<Game::AdLocalConfigHandle>;
