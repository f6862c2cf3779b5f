#pragma once
// The sheets of the two pack chains. Both have the same columns, under keys of their own.
#include <algorithm>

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

inline void CheckLinks(Game::SheetCheck& check, const Table<GiftBagLinkList>& chains,
                       const Table<GiftBagLinkResource>& packs, Game::eProductType product) {
    Game::CheckSteps(check, packs, chains, product);
    check.Each(chains, &GiftBagLinkList::RepeatPosition, "a place from which not all packs are free",
               [&packs](const GiftBagLinkList& chain) {
                   const Ints& steps = chain.ListData;
                   return static_cast<size_t>(int{chain.RepeatPosition}) >= steps.size() ||
                          std::any_of(steps.begin() + chain.RepeatPosition, steps.end(),
                                      [&packs](int id) { return !packs.Find(id)->IsFree(); });
               });
}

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
        CheckLinks(check, GiftBagLinkListList, GiftBagLinkResourceList, Game::eProductType::GiftBagLink);
    }
};

class GiftBagLinkTwoConfigManager : public FeatureConfig<GiftBagLinkTwoConfigManager> {
public:
    static constexpr const char* path = "Configs/GiftBagLinkTwo/giftbaglinktwo";
    Table<GiftBagLinkTwoList> GiftBagLinkTwoListList{"giftbaglinktwolist"};
    Table<GiftBagLinkTwoResource> GiftBagLinkTwoResourceList{"giftbaglinktworesource"};

    GiftBagLinkSheets Sheets() const { return {GiftBagLinkTwoListList, GiftBagLinkTwoResourceList}; }
    void Check(Game::SheetCheck& check) {
        CheckLinks(check, GiftBagLinkTwoListList, GiftBagLinkTwoResourceList, Game::eProductType::GiftBagLinkTwo);
    }
};

}
