#pragma once
// The tables of the card album. They ship with the program; the server only says which album runs, and from when on the
// second weights count.
#include <algorithm>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "game/economy/ResData.h"

namespace Config {

enum class CardPackageWeightType : int { Free = 1, Pay = 2, Bang = 3 };

struct CardCollectionTheme {
    Field<int> Id{"Id"};
    Field<std::string> Name{"Name"};
    Field<Ints> CardBooks{"CardBooks"};        // in album order
    Field<Ints> CardPackages{"CardPackages"};  // the first one that fits a resource is the pack that it brings
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
    // In a pack of level 4 or 5, cards up to this level have equal chances.
    Field<int> Level4SameWeight{"Level4SameWeight"}, Level5SameWeight{"Level5SameWeight"};
    Field<std::string> IconSprite{"IconSprite"};
    // So many hours after the start, missing cards of these books weigh double.
    Field<Ints> CardBooksGuaranteed{"CardBooksGuaranteed"};
    Field<int> GuaranteedTime{"GuaranteedTime"};
};

struct CardCollectionCardBook {
    Field<int> Id{"Id"}, ThemeId{"ThemeId"};
    Field<std::string> IconSprite{"IconSprite"}, Name{"Name"};
    Field<Ints> Cards{"Cards"};
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
    Field<int> Level{"Level"};  // 1 blue, 2 purple, 3 golden
};

struct CardCollectionCardItem {
    Field<int> Id{"Id"}, ThemeId{"ThemeId"};
    Field<int> Level{"Level"};          // 1 to 5
    Field<int> StarValue{"StarValue"};  // of each spare copy
    Field<std::string> Sprite{"Sprite"};
    Field<int> FreeWeight1{"FreeWeight1"}, FreeWeight2{"FreeWeight2"};
    Field<int> PayWeight1{"PayWeight1"}, PayWeight2{"PayWeight2"};
    Field<std::string> Name{"Name"}, Text{"Text"};
    // In hours after the start.
    Field<int> FreeFirstAppearTime{"FreeFirstAppearTime"}, PayFirstAppearTime{"PayFirstAppearTime"};
};

struct CardCollectionCardPackage {
    static constexpr int Tutorial = 999999;  // draws from whatever album is in use

    Field<int> Id{"Id"}, ThemeId{"ThemeId"};
    Field<Ints> ItemList{"ItemList"};  // a slot for each card
    Field<int> Level{"Level"};         // 1 to 5
    Field<bool> Instore{"Instore"};
    Field<int> Cost{"Cost"};  // in stars; below 1 it is not for sale
    Field<std::string> IconSprite{"IconSprite"};
    Field<CardPackageWeightType> WeightType{"WeightType"};
};

struct CardCollectionCardPackageItem {
    Field<int> Id{"Id"};
    Field<Ints> Weight{"Weight"};  // of the card levels 1, 2, ...
};

struct CardCollectionWildCard {
    Field<int> Id{"Id"};
    Field<Ints> LevelRange{"LevelRange"};  // the card levels that it can stand in for
    Field<Ints> ThemeRange{"ThemeRange"};
    Field<std::string> IconSprite{"IconSprite"};

    int HighestLevel() const { return LevelRange.empty() ? 0 : std::ranges::max(LevelRange); }
};

// What a pack turns into if no album can take it.
struct CardCollectionCardPackageExchange {
    Field<int> Id{"Id"};  // the pack's resource
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
};

// A box of the swap shop.
struct CardCollectionExchangePack {
    Field<int> Id{"Id"};
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
    Field<int> NeedStar{"NeedStar"};
    Field<std::string> BoxIcon{"BoxIcon"};

    Game::ResList Rewards() const { return Game::ResData::FromLists(RewardId, RewardNum); }
};

class CardCollectionConfigManager : public FeatureConfig<CardCollectionConfigManager> {
public:
    static constexpr const char* path = "Configs/CardCollection/cardcollection";
    Table<CardCollectionTheme> CardTheme{"cardcollectiontheme"};
    Table<CardCollectionCardBook> CardBook{"cardcollectioncardbook"};
    Table<CardCollectionCardItem> CardItem{"cardcollectioncarditem"};
    Table<CardCollectionCardPackage> CardPackage{"cardcollectioncardpackage"};
    Table<CardCollectionCardPackageItem> CardPackageItem{"cardcollectioncardpackageitem"};
    Table<CardCollectionWildCard> CardWildCard{"cardcollectionwildcard"};
    Table<CardCollectionCardPackageExchange> CardPackageResourceExchange{"cardcollectioncardpackageexchange"};
    Table<CardCollectionExchangePack> CardCollectionExchangePackList{"cardcollectionexchangepack"};

    void Check(Game::SheetCheck& check);
};

// Which album runs. Only the first row counts.
struct CardCollectionThemeConfig {
    Field<int> Id{"Id"}, ThemeId{"ThemeId"};
    Field<int> WeightTime1{"WeightTime1"};  // hours until the second weights count
};

class CardCollectActivityConfigManager : public FeatureConfig<CardCollectActivityConfigManager> {
public:
    static constexpr const char* path = CardCollectionConfigManager::path;
    Table<CardCollectionThemeConfig> CardCollectionThemeConfigList{"cardcollectionthemeconfig"};

    void Check(Game::SheetCheck& check);
};

}
