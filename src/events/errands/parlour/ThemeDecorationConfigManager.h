#pragma once
#include <string>
#include <vector>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/ranks/LeaderBoardSheets.h"

namespace Config {

// Times are minutes. Only the first row counts.
struct ThemeDecorationGlobalConfig {
    Field<int> Id{"Id"}, InitCoin{"InitCoin"}, MaxPlayerCount{"MaxPlayerCount"}, PreheatTime{"PreheatTime"};
    Field<std::string> SkinName{"SkinName"};
    Field<int> CenterDecoItem{"CenterDecoItem"}, ExtendBuyWaitTime{"ExtendBuyWaitTime"};
    Field<int> ExtendBuyTime{"ExtendBuyTime"};  // how long before the run's end the last sale is
    Field<int> ExtendBuyShopId{"ExtendBuyShopId"};
    Field<Ints> ExtendBuyRewardId{"ExtendBuyRewardId"}, ExtendBuyRewardNum{"ExtendBuyRewardNum"};
    Field<bool> ReplaceMergeBoard{"ReplaceMergeBoard"};
};

// A shelf. The next one opens when everything on it has been bought.
struct ThemeDecorationStoreLevelConfig {
    Field<int> Id{"Id"};
    Field<Ints> StoreItemList{"StoreItemList"};
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};  // nothing reads them: the things are the prizes
};

enum class ThemeDecorationStoreItemType : int { MergeItem = 1, BuildItem = 2 };

struct ThemeDecorationStoreItemConfig {
    Field<int> Id{"Id"}, Price{"Price"};
    Field<ThemeDecorationStoreItemType> Type{"Type"};
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};  // of a BuildItem: the room node
    Field<std::string> Image{"Image"};                         // of a BuildItem, in the skin's atlas
};

struct ThemeDecorationTaskRewardConfig {
    Field<int> Id{"Id"}, Max_value{"Max_value"}, Output{"Output"};
};

// No rule reads this sheet, but the server must send it.
struct ThmeDecorationLeaderBoardScheduleConfig {
    Field<int> Id{"Id"}, StartTime{"StartTime"}, EndTime{"EndTime"}, LeastEnterBoardScore{"LeastEnterBoardScore"};
    Field<Ints> RewardConfigList{"RewardConfigList"};
};

class ThemeDecorationConfigManager : public FeatureConfig<ThemeDecorationConfigManager> {
public:
    static constexpr const char* path = "Configs/ThemeDecoration/themedecoration";

    Table<ThemeDecorationGlobalConfig> GlobalList{"themedecorationglobalconfig"};
    Table<ThemeDecorationStoreLevelConfig> StoreLevelList{"themedecorationstorelevelconfig"};
    Table<ThemeDecorationStoreItemConfig> StoreItemList{"themedecorationstoreitemconfig"};
    Table<ThemeDecorationTaskRewardConfig> TaskRewardList{"themedecorationtaskrewardconfig"};
    Table<Game::LeaderBoardRewardRow> LeaderBoardRewardList{"themedecorationleaderboardrewardconfig"};
    Table<ThmeDecorationLeaderBoardScheduleConfig> LeaderBoardScheduleList{"thmedecorationleaderboardscheduleconfig"};

    void Check(Game::SheetCheck& check);
};

}
