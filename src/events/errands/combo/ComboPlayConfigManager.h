#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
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

    void Check(Game::SheetCheck& check) {
        using Rules = ComboPlayGlobal;
        using Line = ComboPlayStage;
        using Combo = ComboPlayCombo;
        check.HasRows(ComboPlayGlobalList, ComboPlayStageList, ComboPlayComboList);
        check.AboveZero(ComboPlayGlobalList, &Rules::OpenTime, &Rules::BaseScore);
        check.Minutes(ComboPlayGlobalList, &Rules::OpenTime);
        check.Counted(ComboPlayComboList, &Combo::ComboCount);
        check.AboveZero(ComboPlayComboList, &Combo::ScoreMultiples);
        check.Counted(ComboPlayStageList, &Line::Id, &Line::GroupId);
        check.Counted(ComboPlayStageList, &Line::Order, &Line::GroupId);
        check.AboveZero(ComboPlayStageList, &Line::ScoreNum, &Line::RewardNum);
        check.Each(ComboPlayStageList, &Line::RewardId, "a known reward",
                   [](int id) { return id == Line::DoubleProduction || Game::PackRows::IsKnown(id); });
    }
};

}
