#pragma once
// One task in the strip of the main window or in the list of a day. It only shows what it is told.
#include "events/passes/BattlePassModel.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"

namespace Game {

class BattlePassTaskView {
public:
    enum class Face { Normal, Locked, Below, Hidden };  // Below: of a card that another one lies on

    BattlePassTaskView(Node& row, BattlePassModel& season) : row(&row), season(&season) {}

    void UpdateView(const TableBattlePassTask* task, int progress);  // hides the row if the sheet lacks the task
    void Show(Face face) const;
    void UpdateActivityTime() const;

    // The picture of a task: the item to make, or one of the season's.
    static SpritePtr IconOf(const BattlePassModel& season, const TableBattlePassTask& task);

private:
    Ref<Node> row;
    Ref<BattlePassModel> season;
};

}
