#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "events/kit/packs/PackRows.h"

namespace Config {

// Only the first row counts.
struct ComboPlayGlobal {
    Field<int> Id{"Id"};
    Field<int> BaseScore{"BaseScore"};  // of a merge, before the combo multiplies it
    Field<int> OpenTime{"OpenTime"};    // minutes that the player has from joining
};

struct ComboPlayStage {
    static constexpr int DoubleProduction = -1;

    Field<int> Id{"Id"};  // from 1 within its group, as `Order`
    Field<int> GroupId{"GroupId"};
    Field<int> Order{"Order"};
    Field<int> ScoreNum{"ScoreNum"};
    Field<int> RewardId{"RewardId"};    // or DoubleProduction
    Field<int> RewardNum{"RewardNum"};  // or minutes
};

struct ComboPlayCombo {
    Field<int> Id{"Id"};
    Field<int> ComboCount{"ComboCount"};
    Field<float> Time{"Time"};  // seconds within which the merge that makes this count must follow; 0 for ever
    Field<float> ScoreMultiples{"ScoreMultiples"};
    Field<bool> Display{"Display"};  // the board shows the count
    Field<std::string> Audio{"Audio"};
};

class ComboPlayConfigManager : public FeatureConfig<ComboPlayConfigManager> {
public:
    static constexpr const char* path = "Configs/ComboPlay/comboplay";

    Table<ComboPlayGlobal> ComboPlayGlobalList{"comboplayglobal"};
    Table<ComboPlayStage> ComboPlayStageList{"comboplaystage"};
    Table<ComboPlayCombo> ComboPlayComboList{"comboplaycombo"};

    // Where a count is missing, the one below it holds.
    bool DropBadRows() {
        auto isLine = [](const ComboPlayStage& stage) {
            const bool isPrize = stage.RewardId == ComboPlayStage::DoubleProduction ||
                                 Game::PackRows::AreContents({stage.RewardId}, {stage.RewardNum});
            return stage.ScoreNum > 0 && stage.RewardNum > 0 && isPrize && stage.Id == stage.Order;
        };
        return KeepSettings(*this, &ComboPlayConfigManager::ComboPlayGlobalList,
                            [](const auto& rules) { return rules.OpenTime > 0 && rules.BaseScore > 0; }) &&
               ComboPlayComboList.Keep(
                   [](const auto& combo) { return combo.ComboCount > 0 && combo.ScoreMultiples > 0; }) &&
               KeepRising(ComboPlayComboList, &ComboPlayCombo::ComboCount) && ComboPlayStageList.Keep(isLine);
    }
};

}
