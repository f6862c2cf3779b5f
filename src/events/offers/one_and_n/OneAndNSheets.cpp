#include "events/offers/one_and_n/OneAndNSheets.h"

#include "events/kit/model/SheetRows.h"

namespace Game {

void OneAndNSheets::Trim() {
    rewardMap.clear();
    for (const OneAndOneConfig& row : ConfigList) {
        Steps& steps = rewardMap[row.UserGroup];
        for (const OneAndOneReward* step : RowsNamed(RewardList, row.ListData))
            if (steps.size() < mostSteps) steps.push_back(step);
    }
}

const OneAndOneConfig* OneAndNSheets::GetConfig(int userGroup) const {
    for (const OneAndOneConfig& row : ConfigList)
        if (row.UserGroup == userGroup) return &row;
    return nullptr;
}

const OneAndNSheets::Steps& OneAndNSheets::GetRewards(int userGroup) const {
    static const Steps none;
    auto found = rewardMap.find(userGroup);
    return found == rewardMap.end() ? none : found->second;
}

}
