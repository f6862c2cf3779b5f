#pragma once
#include <deque>
#include <string_view>
#include <vector>

#include "events/errands/combo/ComboPlayModel.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

class MergeMainController;

// The stave between the orders and the board. Notes fly to it from each merge, and a full line gives its prize when the
// last of them has arrived; it has been paid by then. While producers give everything twice, it counts that time down.
class MergeComboPlay : public Component {
public:
    static constexpr const char* View = "Activity/ComboPlay/ComboGroup";

    // Puts the stave on the merge screen while the jig is on, and takes it away afterwards. Runs every second.
    static void Attend(MergeMainController& screen);

    void OnCreate() override;
    void OnShow() override { ShowModel(); }
    void OnHide() override;

private:
    using StageRow = ComboPlayModel::StageRow;

    void OnGained(const ComboPlayModel::Gain& gain);
    void FlyNotes(const ComboPlayModel::Gain& gain);
    void OnNoteLanded(int points);
    Routine TellFilledStages();

    void ShowModel();  // when nothing is on its way
    void Refresh();
    void ShowScore();
    void ShowDoubleProduction();
    void ShowDoubleHint();
    void ShowStages();
    void DressStages();
    void ShowStageRow(const StageRow& stage, Node& row) const;

    Ref<Node> note;  // copies of it fly
    const StageRow* stage = nullptr;
    int score = 0;                                   // of that stage, as far as it has arrived
    int flying = 0;                                  // points
    int visit = 0;                                   // notes of an earlier one are not counted
    std::deque<ComboPlayModel::FilledStage> filled;  // paid, but not told yet
    RoutineHandle telling;
    bool showsNumber = false, wasDouble = false;
    std::vector<Ref<Node>> rows;
};

}
