#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/packs/PackRows.h"
#include "game/economy/ResData.h"

namespace Config {

// The seasonal pack of one spend tier.
struct ChristmasGiftActivityConfig {
    Field<int> Id{"Id"};  // the tier
    Field<int> ShopId{"ShopId"};
    Field<int> Discount{"Discount"};  // in percent
    Field<Ints> Contain{"Contain"};
    Field<Ints> ContainCount{"ContainCount"};

    Game::ResList Rewards() const { return Game::ResData::FromLists(Contain, ContainCount); }
    Game::Deal AsDeal() const { return {.shopId = ShopId, .pack = Id, .goods = Rewards()}; }
};

class ChristmasGiftConfigManager : public FeatureConfig<ChristmasGiftConfigManager> {
public:
    static constexpr const char* path = "Configs/ChristmasGift/christmasgift";
    Table<ChristmasGiftActivityConfig> ChristmasGiftActivityConfigList{"christmasgiftactivityconfig"};

    void Check(Game::SheetCheck& check) {
        using Pack = ChristmasGiftActivityConfig;
        check.Goods(ChristmasGiftActivityConfigList, &Pack::Contain, &Pack::ContainCount);
        check.ShopRows(ChristmasGiftActivityConfigList, &Pack::ShopId, Game::eProductType::ChrismasGift);
    }
};

}
