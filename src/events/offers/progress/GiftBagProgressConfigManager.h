#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "store/packs/Deal.h"

namespace Config {

// The pack of one spend tier.
struct GiftBagProgressGlobalConfig {
    Field<int> Id{"Id"};  // of the group
    Field<int> ShopId{"ShopId"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardNum{"RewardNum"};
    Field<int> TaskCompleteShowCount{"TaskCompleteShowCount"};  // the server sends it; nothing reads it
    Field<std::string> TagText{"TagText"};                      // is shown as it stands
    Field<int> OriginalShopId{"OriginalShopId"};                // its price is shown struck out

    Game::Deal AsDeal() const {
        return {.shopId = ShopId, .pack = Id, .goods = Game::ResData::FromLists(RewardId, RewardNum)};
    }
};

struct GiftBagProgressTaskConfig {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> CollectType{"CollectType"};  // a resource, or a DailyTaskSpecialCollectType
    Field<int> TargetType{"TargetType"};    // a DailyTaskTargetType
    Field<int> CollectCount{"CollectCount"};
    Field<Ints> RewardId{"RewardId"};  // the task's row shows the first one
    Field<Ints> RewardNum{"RewardNum"};
    Field<std::string> LabelText{"LabelText"};          // a text key; {0} is the target
    Field<int> LimitCompleteTime{"LimitCompleteTime"};  // seconds from the run's start

    bool IsTimed() const { return LimitCompleteTime > 0; }
};

class GiftBagProgressConfigManager : public FeatureConfig<GiftBagProgressConfigManager> {
public:
    static constexpr const char* path = "Configs/Activity/GiftBagProgress/giftbagprogress";
    Table<GiftBagProgressGlobalConfig> GiftBagProgressGlobalConfigList{"giftbagprogressglobalconfig"};
    Table<GiftBagProgressTaskConfig> GiftBagProgressTaskConfigList{"giftbagprogresstaskconfig"};

    void Check(Game::SheetCheck& check);
};

}
