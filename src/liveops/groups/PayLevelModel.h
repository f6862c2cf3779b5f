#pragma once
// The player's spend tier. The saved tier rises after strong spending and falls after days without any; it is judged by
// the server's calendar whenever a purchase is reported. Offers go by the largest recent payment instead, through
// GetCurPayLevelConfig.
#include "framework/Game.h"
#include "framework/Presence.h"

namespace Config {
template <class Row>
class Table;
struct TablePayLevelConfig;
struct TablePayLevelGlobalConfig;
struct TableShop;
}
namespace Sdk {
class StoragePayLevel;
struct ConfigHubUpdatedEvent;
}

namespace Game {

class PayLevelModel : public Singleton<PayLevelModel> {
public:
    // The store sets this while a purchase runs. It lives here so that the ad gates need not know the store.
    bool IsPaying = false;

    // The row that names the player's offer groups; null when the table lacks the level.
    const Config::TablePayLevelConfig* GetCurPayLevelConfig() const;
    int PlayLevel() const;  // as saved; 0 before the first purchase

    void OnPaySuccess(const Config::TableShop& shopCfg);
    void UpdateState();  // judges the days up to today
    void ChangePayLevel(int newPayLevel);

    static int CurDayId();
    static StoragePayLevel& Storage();
    static const Config::Table<Config::TablePayLevelConfig>& PayLevelConfig();  // of this platform
    const Config::TablePayLevelGlobalConfig* GlobalConfig();                    // chooses the group on first use

private:
    void StartAtGroupLevel();
    void OnConfigHubUpdated(const ConfigHubUpdatedEvent&);
    void JudgeRecordedDay(int today);

    struct FirstLevel {
        int day = 0, level = 0;
    };
    OfPlayer<FirstLevel> unconfirmedStart;  // made before the server had named the player's segment
};

}

extern template class Framework::Singleton<Game::PayLevelModel>;
