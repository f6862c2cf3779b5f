#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

namespace Config {

// The packs that one spend tier is offered, and what they cost together.
struct ThreeGiftLevelConfig {
    Field<int> id{"id"};
    Field<Ints> packageList{"packageList"};  // in the order of the window
    Field<int> shopId{"shopId"};
    Field<int> discount{"discount"};  // percent
};

// One pack.
struct ThreeGiftConfig {
    Field<int> id{"id"};
    Field<int> shopId{"shopId"};
    Field<Ints> contain{"contain"};
    Field<Ints> containCount{"containCount"};
};

// The sheets of a one-or-all deal. The two deals spell their columns in different case, which the reader ignores.
struct ThreeGiftSheets {
    static constexpr size_t MostPacks = 3;  // of a level; the window has no room for more

    Table<ThreeGiftLevelConfig> ThreeGiftLevelConfigList{"threegiftlevelconfig"};
    Table<ThreeGiftConfig> ThreeGiftConfigList{"threegiftconfig"};

    void Check(Game::SheetCheck& check);
};

class MultipleGiftConfigManager : public FeatureConfig<MultipleGiftConfigManager>, public ThreeGiftSheets {
public:
    static constexpr const char* path = "Configs/MultipleGift/threegift";
};

class ThreeGiftConfigManager : public FeatureConfig<ThreeGiftConfigManager>, public ThreeGiftSheets {
public:
    static constexpr const char* path = "Configs/Activity/ThreeGift/config";
};

}
