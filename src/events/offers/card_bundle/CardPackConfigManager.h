#pragma once

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/packs/PackRows.h"
#include "game/economy/ResData.h"

namespace Config {

// The bundle of one group of players.
struct CardPackConfig {
    Field<int> Id{"Id"};  // the group
    Field<int> ShopId{"ShopId"};
    Field<int> ShowShopId{"ShowShopId"};  // is never sold: its price is the former one
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> Amount{"Amount"};

    Game::ResList Rewards() const { return Game::ResData::FromLists(RewardId, Amount); }
    Game::Deal AsDeal() const { return {.shopId = ShopId, .pack = Id, .goods = Rewards()}; }
};

class CardPackConfigManager : public FeatureConfig<CardPackConfigManager> {
public:
    static constexpr const char* path = "Configs/CardPack/cardpack";
    Table<CardPackConfig> CardPackConfigList{"cardpackconfig"};

    const CardPackConfig* GetPackConfig(int groupId) const { return CardPackConfigList.Find(groupId); }
    void Check(Game::SheetCheck& check) {
        check.HasRows(CardPackConfigList);
        check.Goods(CardPackConfigList, &CardPackConfig::RewardId, &CardPackConfig::Amount);
        check.ShopRows(CardPackConfigList, &CardPackConfig::ShopId, Game::eProductType::CardPack);
    }
};

}
