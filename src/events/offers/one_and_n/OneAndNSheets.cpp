#include "events/offers/one_and_n/OneAndNSheets.h"

#include "events/kit/model/SheetRows.h"

namespace Game {

// Nobody could take a step that the window does not show, and the icon would lead to it until the end of the run.
void OneAndNSheets::Check(SheetCheck& check) {
    CheckSteps(check, RewardList, ConfigList, product);
    check.Each(ConfigList, &OneAndOneConfig::ListData, "what the window has room for", [this](const auto& row) {
        size_t steps = 0;
        for (const OneAndOneConfig& each : ConfigList)
            if (each.UserGroup == row.UserGroup) steps += each.ListData.size();
        return steps <= mostSteps;
    });
}

void OneAndNSheets::Trim() {
    rewardMap.clear();
    for (const OneAndOneConfig& row : ConfigList)
        for (const OneAndOneReward* step : RowsNamed(RewardList, row.ListData))
            rewardMap[row.UserGroup].push_back(step);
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
