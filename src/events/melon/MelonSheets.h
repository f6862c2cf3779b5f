#pragma once
// The sheets of the melon events. The editions have the same rows under different names.
#include <vector>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "game/economy/ResData.h"
#include "game/merge/model/MergeTypes.h"

namespace Config {
struct TableMergeItem;
}

namespace Game {

// Only the first row counts.
struct MelonConfig {
    Field<int> Id{"Id"};
    Field<int> LineId{"LineId"};                 // the melons
    Field<Config::Ints> InitItems{"InitItems"};  // levels of that line that wait when a run begins
    Field<int> LineIdChild{"LineIdChild"};       // what merging melons brings along
    Field<int> BigBoardUnlockLevel{"BigBoardUnlockLevel"};
    Field<Config::Ints> NoRecycleItems{"NoRecycleItems"};  // are not paid at the end
};

// What a producer of the main board may hide. Only the first edition draws from it.
struct MelonProductConfig {
    Field<int> Id{"Id"};
    Field<int> ItemId{"ItemId"};
    Field<Config::Ints> OutPut{"OutPut"};
    Field<Config::Ints> Weight{"Weight"};
    Field<int> MaxWeight{"MaxWeight"};
};

// Makes it harder to find a melon after so many on one day.
struct MelonProductAttenuationConfig {
    Field<int> Id{"Id"};
    Field<int> ProductCount{"ProductCount"};
    Field<float> TotalWeightMulti{"TotalWeightMulti"};
};

// One for each item of both lines, or for each level in the first edition.
struct MelonFirstTimeRewardConfig {
    Field<int> Id{"Id"};  // the item, but not in the first edition
    Field<int> Level{"Level"};
    Field<Config::Ints> RewardId{"RewardId"};
    Field<Config::Ints> RewardNum{"RewardNum"};
    Field<int> UnlockRewardId{"UnlockRewardId"};  // what the album gives for it
    Field<int> UnlockRewardNum{"UnlockRewardNum"};
};

struct MelonDeleItemConfig {
    Field<int> Id{"Id"};
    Field<int> ItemId{"ItemId"};
};

struct MelonMergeRewardConfig {
    Field<int> Id{"Id"};  // the item that a merge made, but not in the first edition
    Field<int> Level{"Level"};
    Field<Config::Ints> RewardId{"RewardId"};  // lie down beside it
    Field<Config::Ints> RewardNum{"RewardNum"};
};

struct MelonPackageConfig {
    static constexpr int pair = 1;  // of GiftType

    Field<int> Id{"Id"};
    Field<float> StartHourCount{"StartHourCount"};  // after the run's start
    Field<float> EndHourCount{"EndHourCount"};
    Field<Config::Ints> RewardId{"RewardId"};  // its steps, or its goods if the edition has none
    Field<Config::Ints> RewardNum{"RewardNum"};
    Field<int> ShopId{"ShopId"};
    Field<float> LabelNum{"LabelNum"};    // 1.5 stands on the badge as 150%
    Field<int> BuyLimit{"BuyLimit"};      // in the run; 0 is no limit
    Field<int> DayLimit{"DayLimit"};      // on one day, and at least one; only of packs in steps
    Field<int> MaxDiamond{"MaxDiamond"};  // only for players with fewer gems
    Field<int> GiftType{"GiftType"};      // `pair`: a paid step and a free one; otherwise only the first step counts
};

struct MelonPackageReward {
    Field<int> Id{"Id"};
    Field<Config::Ints> RewardId{"RewardId"};
    Field<Config::Ints> RewardNum{"RewardNum"};
    Field<int> ConsumeType{"ConsumeType"};  // 1 free, 2 paid
    Field<int> ShopId{"ShopId"};
};

struct MelonPackStep {
    int id = 0, shopId = 0;  // without a shop row it is free
    ResList rewards = {};
};

struct MelonBoardGrid {
    Field<int> Id{"Id"};
    Field<int> ItemId{"ItemId"};
    Field<int> State{"State"};
};

// Band i holds the difficulties above OrderPriceMax[i], up to and including the next bound. A card 0 brings nothing.
struct MelonOrderReward {
    Field<int> Id{"Id"};
    Field<int> SlotId{"SlotId"};
    Field<Config::Ints> OrderPriceMax{"OrderPriceMax"};
    Field<Config::Ints> RewardCardId{"RewardCardId"};
    Field<Config::Ints> RewardCardNumber{"RewardCardNumber"};
};

class MelonSheets {
public:
    Config::Table<MelonFirstTimeRewardConfig> FirstTimeRewardList;
    Config::Table<MelonMergeRewardConfig> MergeRewardList;
    Config::Table<MelonPackageConfig> PackageList;
    // Empty in the first edition.
    Config::Table<MelonDeleItemConfig> DeleItemList;
    Config::Table<MelonOrderReward> OrderRewardList;
    // Empty in the editions with a cellar.
    Config::Table<MelonProductConfig> ProductList;
    Config::Table<MelonProductAttenuationConfig> ProductAttenuationList;

    virtual ~MelonSheets() = default;
    virtual std::vector<MelonPackStep> StepsOf(const MelonPackageConfig& package) const;
    virtual bool HaveSteps() const { return false; }  // its packs; otherwise a pack is itself the only step
    virtual const MelonMergeRewardConfig* MergeRewardOf(const Config::TableMergeItem& made) const;  // null without one
    virtual const MelonFirstTimeRewardConfig* FirstPrizeOf(
        const Config::TableMergeItem& made) const;           // null without one
    const MelonProductConfig* ProducerOf(int itemId) const;  // null without one
    float GetProductAttenuationConfig(int dayProductCount) const;

protected:
    struct CommonKeys {
        const char *firstTime, *mergeReward, *package, *deletable = nullptr, *orderReward = nullptr, *product = nullptr,
                                                       *attenuation = nullptr;
    };
    explicit MelonSheets(const CommonKeys& keys);
    MelonSheets(const MelonSheets&) = default;
    MelonSheets& operator=(const MelonSheets&) = default;

    static std::vector<MelonPackStep> StepsAmong(const Config::Table<MelonPackageReward>& rows,
                                                 const MelonPackageConfig& package);
    void CheckRewards(SheetCheck& check);
    template <class Cell>
    static void CheckBoard(SheetCheck& check, const Config::Table<Cell>& cells) {
        check.Each(cells, &Cell::ItemId, "an item, or -1", IsEmptyOrItem);
    }
    void CheckSteps(SheetCheck& check, const Config::Table<MelonPackageReward>& steps) const;
    static bool HasItems(int line);

private:
    static bool IsEmptyOrItem(int cell);
};

// Editions with a small and a large board.
class MelonBoardSheets : public MelonSheets {
public:
    struct Keys {
        const char *config, *product, *firstTime, *deletable, *mergeReward, *attenuation, *package, *smallBoard,
            *bigBoard, *orderReward;
    };

    Config::Table<MelonConfig> ConfigList;
    Config::Table<MelonBoardGrid> SmallBoardList, BigBoardList;

    void Check(SheetCheck& check);

protected:
    explicit MelonBoardSheets(const Keys& keys);
};

// Those among them whose packs are taken in steps.
class MelonStepSheets : public MelonBoardSheets {
public:
    Config::Table<MelonPackageReward> PackageRewardList;
    void Check(SheetCheck& check) {
        CheckSteps(check, PackageRewardList);
        MelonBoardSheets::Check(check);
    }
    std::vector<MelonPackStep> StepsOf(const MelonPackageConfig& package) const override {
        return StepsAmong(PackageRewardList, package);
    }
    bool HaveSteps() const override { return true; }

protected:
    MelonStepSheets(const Keys& keys, const char* stepKey) : MelonBoardSheets(keys), PackageRewardList(stepKey) {}
};

struct SummerWatermelonTwoConfigManager : Config::FeatureConfig<SummerWatermelonTwoConfigManager>, MelonBoardSheets {
    static constexpr const char* path = "Configs/SummerWatermelonTwo/summerwatermelontwo";
    SummerWatermelonTwoConfigManager();
};

struct SummerWatermelonThreeConfigManager : Config::FeatureConfig<SummerWatermelonThreeConfigManager>, MelonStepSheets {
    static constexpr const char* path = "Configs/SummerWatermelonThree/summerwatermelonthree";
    SummerWatermelonThreeConfigManager();
};

struct SummerWatermelonFiveConfigManager : Config::FeatureConfig<SummerWatermelonFiveConfigManager>, MelonStepSheets {
    static constexpr const char* path = "Configs/SummerWatermelonFive/summerwatermelonfive";
    SummerWatermelonFiveConfigManager();
};

}
