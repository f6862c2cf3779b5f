#pragma once
// The sheets of a season. All seasons have the same rows; a column that a season lacks is 0 or empty.
#include <array>
#include <vector>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "game/economy/TaskProgress.h"
#include "store/model/ProductKind.h"

namespace Game {

using Config::Field;
using Config::Ints;

// Only the first row counts. In the goods of a tier, id 1 is points of the season and id 2 the bonus on all later
// points in per cent. Columns that no rule reads are kept for the server.
struct TableBattlePassConfig {
    Field<int> id{"id"};
    Field<int> eventCoinId{"eventCoinId"};
    Field<Ints> userShopIds{"userShopIds"};  // golden, deluxe
    Field<Ints> rewardType_1{"rewardType_1"}, rewardNum_1{"rewardNum_1"};
    Field<Ints> rewardType_2{"rewardType_2"}, rewardNum_2{"rewardNum_2"};
    Field<Ints> rewardType_3{"rewardType_3"}, rewardNum_3{"rewardNum_3"};
    Field<int> ultimateShopId{"ultimateShopId"}, ultimateShopId2{"ultimateShopId2"};
    Field<int> ultimateSkipStep{"ultimateSkipStep"};  // levels
    Field<int> ultimateScoreMultiple{"ultimateScoreMultiple"};
    Field<int> ultimateShowHour{"ultimateShowHour"};  // minutes after the season's start, in spite of its name
    Field<int> loopRewardScore{"loopRewardScore"};    // points for each box beyond the last level
    Field<Ints> loopRewardList{"loopRewardList"};     // what the boxes hold, in turn
    Field<int> goldScoreMultiple{"goldScoreMultiple"};
    Field<Ints> buyReward{"buyReward"};
    Field<int> shopItemId{"shopItemId"};  // more days, which are not for sale
    Field<int> shopGoldId{"shopGoldId"}, goldGetScore{"goldGetScore"};
    Field<int> extraDays{"extraDays"}, extraDaysShopId{"extraDaysShopId"}, extraShowDays{"extraShowDays"};
    Field<int> mergeRateLittle{"mergeRateLittle"}, mergeRateBig{"mergeRateBig"};
    Field<int> mergeRateLittleLimit{"mergeRateLittleLimit"}, mergeRateBigLimit{"mergeRateBigLimit"};

    // The second season has these in place of userShopIds and the goods above: copper, golden, deluxe for players of
    // old, golden and deluxe for new ones.
    Field<Ints> oldUserShopIds{"oldUserShopIds"}, newUserShopIds{"newUserShopIds"};
    Field<Ints> oldRewardType_1{"oldRewardType_1"}, oldRewardNum_1{"oldRewardNum_1"};
    Field<Ints> oldRewardType_2{"oldRewardType_2"}, oldRewardNum_2{"oldRewardNum_2"};
    Field<Ints> oldRewardType_3{"oldRewardType_3"}, oldRewardNum_3{"oldRewardNum_3"};
    Field<Ints> newRewardType_1{"newRewardType_1"}, newRewardNum_1{"newRewardNum_1"};
    Field<Ints> newRewardType_2{"newRewardType_2"}, newRewardNum_2{"newRewardNum_2"};
};

// One level.
struct TableBattlePassReward {
    Field<int> id{"id"};
    Field<Ints> normalRewardId{"normalRewardId"}, normalRewardNum{"normalRewardNum"};  // for everybody
    Field<Ints> keyRewardId{"keyRewardId"}, keyRewardNum{"keyRewardNum"};              // for those who bought the pass
    Field<int> exchangeItemNum{"exchangeItemNum"};                                     // points from the season's start
    Field<Ints> levelRange{"levelRange"};  // of the player when the season began, both included; empty is any
    Field<int> showIndex{"showIndex"};     // 0 stands for the id

    int Number() const { return showIndex > 0 ? showIndex : id; }
};

struct TableBattlePassTask {
    Field<int> id{"id"};
    Field<std::string> contentKey{"contentKey"};  // {0} is the number, {1} the item's name
    Field<std::string> image{"image"};
    Field<TaskType> type{"type"};
    Field<int> mergeid{"mergeid"};  // the item to get, or the resource to spend
    Field<int> number{"number"};
    Field<int> difficulty{"difficulty"};  // to 6 daily, 9 a challenge, 100 the task that repeats
    Field<int> reward{"reward"};          // points

    // Any order and any merge will do.
    bool AsksFor(TaskType kind, int id) const {
        return kind == type && (kind == TaskType::Serve || kind == TaskType::MergerNum || id == mergeid);
    }
};

struct TableBattlePassLoopRewardConfig {
    Field<int> id{"id"};
    Field<Ints> rewardId{"rewardId"}, rewardNum{"rewardNum"};
};

// No rule reads these, so the server may leave them out.
struct TableBattlePassPackage {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<int> type{"type"}, consumeType{"consumeType"}, consumeAmount{"consumeAmount"}, discount{"discount"};
    Field<Ints> content{"content"}, count{"count"};
};

struct PassSheets {
    Config::Table<TableBattlePassConfig> Configs{"battlepassconfig"};
    Config::Table<TableBattlePassReward> Levels;
    Config::Table<TableBattlePassTask> Tasks{"battlepasstask"};
    Field<std::vector<TableBattlePassPackage>> Packages{"battlepasspackage"};
    Field<std::vector<TableBattlePassLoopRewardConfig>> LoopRewards{"battlepasslooprewardconfig"};

    void Check(SheetCheck& check);

protected:
    PassSheets(const char* levelSheet, eProductType product) : Levels(levelSheet), product(product) {}

private:
    eProductType product;
};

// One for each season, 1 to 5.
template <int season>
class BattlePassConfigManager : public Config::FeatureConfig<BattlePassConfigManager<season>>, public PassSheets {
public:
    static constexpr std::array paths{"Configs/BattlePassOne/battlepassone", "Configs/BattlePassTwo/battlepasstwo",
                                      "Configs/BattlePassThree/battlepassthree",
                                      "Configs/BattlePassFour/battlepassfour", "Configs/BattlePassFive/battlepassfive"};
    static constexpr const char* path = paths[season - 1];
    static constexpr std::array products{eProductType::BattlePass, eProductType::BattlePass_2,
                                         eProductType::BattlePass_3, eProductType::BattlePass_4,
                                         eProductType::BattlePass_5};
    static constexpr eProductType product = products[season - 1];

    BattlePassConfigManager() : PassSheets(season <= 2 ? "battlepassreward" : "battlepassrewardmaxlevel", product) {}
};

}
