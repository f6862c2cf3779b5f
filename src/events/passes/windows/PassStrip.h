#pragma once
// How the season's tasks get on, shown on the merge screen for a few seconds after each step: one note for the daily
// tasks, one for the challenges, one for the task that repeats.
#include <array>

#include "events/kit/views/EventIcon.h"
#include "events/passes/BattlePassModel.h"
#include "platform/scene/Component.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"

namespace Game {

class Game_BattlePassAnim : public Component {
public:
    void Bind(BattlePassModel& owner);  // acts only once

private:
    // A note keeps an unfinished task until that is done, or the note has gone.
    struct MergeBattlePassItem {
        Ref<Node> node;
        int taskId = 0;
        TimerHandle fading;
    };

    void BattlePassTaskComplete(int taskId, int total, int number, int amount, int ofSeason);
    void ShowProgress(MergeBattlePassItem& note, const TableBattlePassTask& task, int total);
    float PlaceBelowOthers() const;
    void Fade(size_t place);
    void Hide(size_t place);

    Ref<BattlePassModel> season;
    float restY = 0;
    std::array<MergeBattlePassItem, 3> notes;
};

// The icon on the board brings the notes along.
class Game_BattlePass : public EventIcon {
private:
    void OnBound() override;
};

}
