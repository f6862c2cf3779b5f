#pragma once
// The sheets of the two pack chains. Both have the same columns, under keys of their own.
#include "config/FeatureConfig.h"
#include "events/offers/kit/ChainStep.h"
#include "store/model/ProductKind.h"

namespace Config {

// The chain of one group of players.
struct GiftBagLinkList {
    Field<int> Id{"Id"};
    Field<int> UserGroup{"UserGroup"};
    Field<int> RepeatPosition{"RepeatPosition"};  // the steps from here on repeat; none do if it lies outside ListData
    Field<Ints> ListData{"ListData"};             // ids of GiftBagLinkResource
};

using GiftBagLinkResource = Game::ChainStep;

using GiftBagLinkTwoList = GiftBagLinkList;
using GiftBagLinkTwoResource = GiftBagLinkResource;

// The sheets of either chain. They follow their config manager when it loads others.
struct GiftBagLinkSheets {
    const Table<GiftBagLinkList>& chains;
    const Table<GiftBagLinkResource>& packs;
};

class GiftBagLinkConfigManager : public FeatureConfig<GiftBagLinkConfigManager> {
public:
    static constexpr const char* path = "Configs/Activity/GiftBagLink/giftbaglink";
    Table<GiftBagLinkList> GiftBagLinkListList{"giftbaglinklist"};
    Table<GiftBagLinkResource> GiftBagLinkResourceList{"giftbaglinkresource"};

    GiftBagLinkSheets Sheets() const { return {GiftBagLinkListList, GiftBagLinkResourceList}; }
    void Check(Game::SheetCheck& check) {
        Game::CheckSteps(check, GiftBagLinkResourceList, GiftBagLinkListList, Game::eProductType::GiftBagLink);
    }
};

class GiftBagLinkTwoConfigManager : public FeatureConfig<GiftBagLinkTwoConfigManager> {
public:
    static constexpr const char* path = "Configs/GiftBagLinkTwo/giftbaglinktwo";
    Table<GiftBagLinkTwoList> GiftBagLinkTwoListList{"giftbaglinktwolist"};
    Table<GiftBagLinkTwoResource> GiftBagLinkTwoResourceList{"giftbaglinktworesource"};

    GiftBagLinkSheets Sheets() const { return {GiftBagLinkTwoListList, GiftBagLinkTwoResourceList}; }
    void Check(Game::SheetCheck& check) {
        Game::CheckSteps(check, GiftBagLinkTwoResourceList, GiftBagLinkTwoListList, Game::eProductType::GiftBagLinkTwo);
    }
};

}
