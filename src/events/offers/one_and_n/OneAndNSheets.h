#pragma once
// The sheets of the four one-plus-N chains. They have the same rows under different names.
#include <map>
#include <string>
#include <vector>

#include "config/FeatureConfig.h"
#include "events/offers/kit/ChainStep.h"
#include "store/model/ProductKind.h"

namespace Game {

struct OneAndOneConfig {
    Field<int> Id{"Id"};
    Field<int> UserGroup{"UserGroup"};
    Field<int> RepeatPosition{"RepeatPosition"};  // the game does not use it
    Field<Config::Ints> ListData{"ListData"};     // the ids of the steps, in order
    Field<std::string> Discount{"Discount"};      // stands on the badge as it is
};

using OneAndOneReward = ChainStep;

class OneAndNSheets {
public:
    using Steps = std::vector<const OneAndOneReward*>;

    Config::Table<OneAndOneConfig> ConfigList;
    Config::Table<OneAndOneReward> RewardList;

    void Check(SheetCheck& check) { CheckSteps(check, RewardList, ConfigList, product); }
    // Builds each group's steps after a load. Rows of the same group are joined. What the window has no room for can't
    // be taken, so the chain ends before it.
    void Trim();
    const OneAndOneConfig* GetConfig(int userGroup) const;
    const Steps& GetRewards(int userGroup) const;  // empty for an unknown group

protected:
    // `mostSteps` is how many the chain's window shows.
    OneAndNSheets(const char* configKey, const char* rewardKey, eProductType product, size_t mostSteps)
        : ConfigList(configKey), RewardList(rewardKey), product(product), mostSteps(mostSteps) {}

private:
    eProductType product;
    size_t mostSteps;
    std::map<int, Steps> rewardMap;
};

struct OneAndOneConfigManager : Config::FeatureConfig<OneAndOneConfigManager>, OneAndNSheets {
    static constexpr const char* path = "Configs/OneAndOne/oneandone";
    OneAndOneConfigManager() : OneAndNSheets("oneandoneconfig", "oneandonereward", eProductType::OneAndOne, 2) {}
};

struct OneAndTwoConfigManager : Config::FeatureConfig<OneAndTwoConfigManager>, OneAndNSheets {
    static constexpr const char* path = "Configs/OneAndTwo/oneandtwo";
    OneAndTwoConfigManager() : OneAndNSheets("oneandtwoconfig", "oneandtworeward", eProductType::OneAndTwo, 3) {}
};

struct OneAndThreeConfigManager : Config::FeatureConfig<OneAndThreeConfigManager>, OneAndNSheets {
    static constexpr const char* path = "Configs/OneAndThree/oneandthree";
    OneAndThreeConfigManager()
        : OneAndNSheets("oneandthreeconfig", "oneandthreereward", eProductType::OneAndThree, 4) {}
};

struct OneAndFourConfigManager : Config::FeatureConfig<OneAndFourConfigManager>, OneAndNSheets {
    static constexpr const char* path = "Configs/OneAndFour/oneandfour";
    OneAndFourConfigManager() : OneAndNSheets("oneandfourconfig", "oneandfourreward", eProductType::OneAndFour, 5) {}
};

}
