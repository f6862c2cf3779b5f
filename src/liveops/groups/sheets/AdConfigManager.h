#pragma once
// Holds the sheets of the segmented ad configuration: the server's copy when there is one, else the built-in file. As
// the hub's module "config_ad" it also knows the player's server user group. The game reads it through AdConfigHandle.
#include <tuple>

#include "framework/Singleton.h"
#include "liveops/groups/AdTables.h"
#include "liveops/groups/hub/ConfigManagerBase.h"

namespace Game {

class AdConfigManager : public Singleton<AdConfigManager>, public ConfigManagerBase {
public:
    static constexpr std::string_view guid = "config_ad";
    static constexpr const char* path = "configs/usergroup/ad";

    void InitLocal();
    void InitLocalConfig();
    void InitServerConfig();
    // The sheets may lack the segment of a player who has just come to another group. Then the newest are read again.
    void ServePlayer();
    // Replaces each sheet that `table` carries. One that is missing, unreadable or without the player's segment comes
    // from `fallback`, or stays.
    void InitConfig2(const JsonValue& table, JsonValue (*fallback)() = nullptr);

    // The sheet of Ad::Bonus, Common, RVAd, InterstitialAd or Global; empty before the first load.
    template <class Row>
    const Config::Table<Row>& GetConfig(CacheOperate cacheOp = CacheOperate::None, int64_t cacheDuration = -1) {
        ProcessCache(cacheOp, cacheDuration);
        return std::get<Config::Table<Row>>(sheets);
    }

    std::string_view Guid() const override { return guid; }
    int VersionMinIOS() const override { return 27; }
    int VersionMinAndroid() const override { return 27; }
    std::vector<std::string> SubModules() const override;
    bool CheckTable(const JsonValue& table) const override;
    bool HasGroup(int groupId) override;
    void InitConfig(const MetaData* group, std::string_view jsonData) override;

private:
    void OnServerText(const std::string& text);

    // In the order of SubModules.
    std::tuple<Config::Table<Ad::Bonus>, Config::Table<Ad::Common>, Config::Table<Ad::RVAd>,
               Config::Table<Ad::InterstitialAd>, Config::Table<Ad::Global>>
        sheets;
    Config::Table<Ad::Rules> rules;
};

}
