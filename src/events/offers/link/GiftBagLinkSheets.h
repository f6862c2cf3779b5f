#pragma once
// The sheets of the two pack chains. Both have the same columns, under keys of their own.
#include "config/FeatureConfig.h"
#include "game/economy/ResData.h"
#include "store/model/ProductKind.h"

namespace Config {

// The chain of one group of players.
struct GiftBagLinkList {
    Field<int> Id{"Id"};
    Field<int> UserGroup{"UserGroup"};
    Field<int> RepeatPosition{"RepeatPosition"};  // the steps from here on repeat; none do if it lies outside ListData
    Field<Ints> ListData{"ListData"};             // ids of GiftBagLinkResource
};

// One pack of a chain.
struct GiftBagLinkResource {
    Field<int> Id{"Id"};
    Field<Ints> RewardID{"RewardID"};
    Field<Ints> Amount{"Amount"};
    Field<int> ConsumeType{"ConsumeType"};      // a pack that is neither free nor paid cannot be taken
    Field<int> ConsumeAmount{"ConsumeAmount"};  // the shop row of a paid pack

    bool IsFree() const { return ConsumeType == 1; }
    bool IsPaid() const { return ConsumeType == 2; }
    bool IsSoldAs(int shopId) const { return IsPaid() && ConsumeAmount == shopId; }
    Game::ResList Rewards() const { return Game::ResData::FromLists(RewardID, Amount); }
};

using GiftBagLinkTwoList = GiftBagLinkList;
using GiftBagLinkTwoResource = GiftBagLinkResource;

// The sheets of either chain. They follow their config manager when it loads others.
struct GiftBagLinkSheets {
    const Table<GiftBagLinkList>& chains;
    const Table<GiftBagLinkResource>& packs;

    bool IsSoundFor(Game::eProductType product) const;
};

class GiftBagLinkConfigManager : public FeatureConfig<GiftBagLinkConfigManager> {
public:
    static constexpr const char* path = "Configs/Activity/GiftBagLink/giftbaglink";
    Table<GiftBagLinkList> GiftBagLinkListList{"giftbaglinklist"};
    Table<GiftBagLinkResource> GiftBagLinkResourceList{"giftbaglinkresource"};

    GiftBagLinkSheets Sheets() const { return {GiftBagLinkListList, GiftBagLinkResourceList}; }
    bool IsSound() const { return Sheets().IsSoundFor(Game::eProductType::GiftBagLink); }
};

class GiftBagLinkTwoConfigManager : public FeatureConfig<GiftBagLinkTwoConfigManager> {
public:
    static constexpr const char* path = "Configs/GiftBagLinkTwo/giftbaglinktwo";
    Table<GiftBagLinkTwoList> GiftBagLinkTwoListList{"giftbaglinktwolist"};
    Table<GiftBagLinkTwoResource> GiftBagLinkTwoResourceList{"giftbaglinktworesource"};

    GiftBagLinkSheets Sheets() const { return {GiftBagLinkTwoListList, GiftBagLinkTwoResourceList}; }
    bool IsSound() const { return Sheets().IsSoundFor(Game::eProductType::GiftBagLinkTwo); }
};

}
