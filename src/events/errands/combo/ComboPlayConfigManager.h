#pragma once
#include <algorithm>
#include <string>

#include "config/FeatureConfig.h"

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
    Field<float> Time{"Time"};  // seconds within which the merge that makes this count must follow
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

    // The combo stops rising where a count is missing. A tune with a gap would lose the player's line.
    bool DropBadRows() {
        int count = 0;
        auto follows = [&](const ComboPlayCombo& combo) {
            if (combo.ComboCount != count + 1) return false;
            ++count;
            return true;
        };
        auto isLine = [](const ComboPlayStage& stage) {
            return stage.ScoreNum > 0 && stage.RewardNum > 0 && stage.Id == stage.Order;
        };
        return ComboPlayGlobalList.Keep([](const auto& rules) { return rules.OpenTime > 0; }) &&
               ComboPlayComboList.Keep(follows) && ComboPlayStageList.Keep(isLine) &&
               std::ranges::all_of(ComboPlayStageList, [this](const ComboPlayStage& stage) {
                   return stage.Id == 1 || HasStage(stage.GroupId, stage.Id - 1);
               });
    }

private:
    bool HasStage(int group, int id) const {
        return std::ranges::any_of(
            ComboPlayStageList, [&](const ComboPlayStage& stage) { return stage.GroupId == group && stage.Id == id; });
    }
};

}
