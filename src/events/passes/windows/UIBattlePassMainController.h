#pragma once
// The window of a season: the title with the player's tier, the track of levels, and at its foot the way to the next
// level above the tasks. Points that were gained fly in, and the track follows.
#include <string>
#include <string_view>
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "events/passes/BattlePassModel.h"
#include "events/passes/windows/PassTaskCards.h"
#include "platform/time/Routine.h"

namespace Platform {
class ListView;
class Slider;
}

namespace Game {

class UIBattlePassMainController : public EventWindow<> {
public:
    void PrivateAwake() override;
    void OnCloseClicked() override;
    bool OnBack() override;
    void UpdateTaskUI();
    using EventWindow::IsBusy;  // while points arrive

private:
    // What the bar at the foot shows: the way to the next level, then to the next box, then nothing any more.
    struct Bar {
        enum class Goal { Level, Box, None } goal = Goal::None;
        int have = 0, need = 0, level = 0;
    };

    void OnOpen() override;
    BattlePassModel& Season() const { return Owner<BattlePassModel>(); }
    std::string InTitle(std::string_view path) const;
    std::string InButtons(std::string_view path) const;

    void UpdateUI();
    void UpdateTitle();
    void OnPurchase();
    Routine GuideLogic();

    // --- The track

    void InitItems();
    void OnItemRender(int index, Node& row);
    int CompletedLevels(int score) const;
    int FirstInSight() const;
    void ContentSnap(int gained);
    void InitLoopRewardBox();
    void UpdateLoopRewardBox();

    // --- The bar

    Bar BarAt(int score) const;
    void ShowBar(const Bar& bar);
    void FillBar(Bar bar, int from);
    Routine UpdateStore(int gained);

    // --- The tasks

    void OnSecond();
    void DrawNewTasks();
    void UpdateTaskActivityTime();

    PassTaskCards tasks;
    std::vector<const TableBattlePassReward*> track;  // as it is shown
};

}
