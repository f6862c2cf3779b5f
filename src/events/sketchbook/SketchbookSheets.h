#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "framework/Game.h"
#include "game/economy/ResData.h"

namespace Game {

// Only the first row counts.
struct MomentsLightConfig {
    Field<int> Id{"Id"};
    Field<int> ExchangeItem{"ExchangeItem"};  // what the player gets for each brush that is left at the end
    Field<int> ExchangeCount{"ExchangeCount"};
};

// The pictures open one after the other, by their id.
struct MomentsLightPic {
    Field<int> Id{"Id"};
    Field<std::string> Name{"Name"};  // text keys
    Field<std::string> Desc{"Desc"};
    Field<std::string> Pic{"Pic"};  // its view
    Field<int> Step{"Step"};        // brushes: one for the pencil drawing, and one for each colour
    Field<Config::Ints> RewardItem{"RewardItem"};
    Field<Config::Ints> RewardCount{"RewardCount"};

    ResList Prize() const { return ResData::FromLists(RewardItem, RewardCount); }
    std::string View() const { return "Prefabs/Activity/MomentsLight/" + std::string(Pic); }
};

// Energy for one brush after the other. The last row is repeated.
struct MomentsLightTask {
    Field<int> Id{"Id"};
    Field<int> NeedCount{"NeedCount"};
};

struct MomentsLightDailyItem {
    enum BuyTypes { Gems = 0, Video = 1, Free = 2 };

    Field<int> Id{"Id"};
    Field<int> ItemID{"ItemID"};
    Field<int> ItemCount{"ItemCount"};
    Field<int> Price{"Price"};  // in gems
    Field<int> BuyType{"BuyType"};
    Field<int> BuyLimit{"BuyLimit"};  // a day
};

struct MomentsLightBundleItem {
    enum Types { Featured = 1, Normal = 2 };

    Field<int> Id{"Id"};
    Field<int> ShopItemId{"ShopItemId"};
    Field<std::string> Name{"Name"};  // a text key
    Field<std::string> Icon{"Icon"};  // is not shown
    Field<Config::Ints> BundleItemList{"BundleItemList"};
    Field<Config::Ints> BundleItemCountList{"BundleItemCountList"};
    Field<int> LimitCount{"LimitCount"};  // in a run
    Field<int> Type{"Type"};
};

struct MomentsLightConfigManager : Config::FeatureConfig<MomentsLightConfigManager> {
    static constexpr const char* path = "Configs/MomentsLight/momentslight";
    Config::Table<MomentsLightConfig> MomentsLightConfigList{"momentslightconfig"};
    Config::Table<MomentsLightPic> MomentsLightPicList{"momentslightpic"};
    Config::Table<MomentsLightBundleItem> MomentsLightBundleItemList{"momentslightbundleitem"};
    Config::Table<MomentsLightDailyItem> MomentsLightDailyItemList{"momentslightdailyitem"};
    Config::Table<MomentsLightTask> MomentsLightTaskList{"momentslighttask"};

    void Check(SheetCheck& check);
};

}
