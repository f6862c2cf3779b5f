#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/packs/PackRows.h"

namespace Config {

// What one group of players is offered each day.
struct DailyGiftConfig {
    Field<int> Id{"Id"};
    Field<int> UserGroup{"UserGroup"};
    Field<Ints> RewardId{"RewardId"};         // the day's packs, in order
    Field<std::string> LimitNum{"LimitNum"};  // no rule reads it
};

// One pack.
struct DailyGiftReward {
    Field<int> Id{"Id"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> Amount{"Amount"};
    Field<int> ShopId{"ShopId"};
    Field<std::string> Discount{"Discount"};  // its label shows this as it stands

    Game::Deal AsDeal() const {
        return {.shopId = ShopId, .pack = Id, .goods = Game::ResData::FromLists(RewardId, Amount)};
    }
};

class DailyGiftConfigManager : public FeatureConfig<DailyGiftConfigManager> {
public:
    static constexpr const char* path = "Configs/DailyGift/dailygift";
    Table<DailyGiftConfig> DailyGiftConfigList{"dailygiftconfig"};
    Table<DailyGiftReward> DailyGiftRewardList{"dailygiftreward"};

    void Check(Game::SheetCheck& check) {
        check.Goods(DailyGiftRewardList, &DailyGiftReward::RewardId, &DailyGiftReward::Amount);
        check.ShopRows(DailyGiftRewardList, &DailyGiftReward::ShopId, Game::eProductType::DailyGift);
        check.Names(DailyGiftConfigList, &DailyGiftConfig::RewardId, DailyGiftRewardList);
    }
};

}
