#pragma once
#include <vector>

#include "config/FeatureConfig.h"
#include "events/offers/kit/ChainStep.h"

namespace Config {

// What one group of players is offered.
struct ContinueRechargeList {
    Field<int> Id{"Id"};
    Field<int> UserGroup{"UserGroup"};
    Field<Ints> ListData{"ListData"};  // its day packs; their order is that of their own sheet
    Field<int> BuyAll{"BuyAll"};
};

// The pack of one day.
struct ContinueRechargeResource : Game::ChainStep {
    ContinueRechargeResource() : ChainStep("RewardNum") {}

    Field<int> Discount{"Discount"};  // the percentage on its label
};

// The pack that is offered after the end.
struct ContinueRechargeBuyAll {
    Field<int> Id{"Id"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardNum{"RewardNum"};
    Field<int> Discount{"Discount"};
    Field<int> ConsumeAmount{"ConsumeAmount"};  // its shop row
};

class ContinueRechargeConfigManager : public FeatureConfig<ContinueRechargeConfigManager> {
public:
    static constexpr const char* path = "Configs/ContinueRecharge/continuerecharge";
    static constexpr size_t MostPacks = 3;  // the window has no room for more

    Table<ContinueRechargeList> ContinueRechargeListList{"continuerechargelist"};
    Table<ContinueRechargeResource> ContinueRechargeResourceList{"continuerechargeresource"};
    Table<ContinueRechargeBuyAll> ContinueRechargeBuyAllList{"continuerechargebuyall"};

    const ContinueRechargeList* FindGroup(int groupId) const;
    std::vector<const ContinueRechargeResource*> PacksOf(const ContinueRechargeList& group) const;
    void Check(Game::SheetCheck& check);
};

}
