#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/ranked/RankedSheets.h"

namespace Config {

// No rule reads this sheet, but the server must send it.
struct CatSwimmingProductConfig {
    Field<int> Id{"Id"}, ItemId{"ItemId"}, MaxWeight{"MaxWeight"};
    Field<Ints> OutPut{"OutPut"}, Weight{"Weight"};
};

class CatSwimmingConfigManager : public FeatureConfig<CatSwimmingConfigManager>, public Game::RankedSheets {
public:
    static constexpr const char* path = "Configs/CatSwimming/catswimming";

    CatSwimmingConfigManager()
        : RankedSheets({.levels = "catswimmingconfig",
                        .global = "catswimmingglobalconfig",
                        .leaderBoardReward = "catswimmingleaderboardrewardconfig"}) {}

    Table<Game::ItemPoints> ItemList{"catswimmingitem"};
    Table<Game::OrderPoints> OrderList{"catswimmingorder"};
    Table<CatSwimmingProductConfig> ProductList{"catswimmingproductconfig"};

    // The cat may begin on the first level. That one pays nothing then: prizes are for levels that are climbed to.
    void Check(Game::SheetCheck& check) { RankedSheets::Check(check, /*leastScore=*/0); }
};

}
