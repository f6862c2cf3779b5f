#pragma once
// The small windows around a season: its start, the day's tasks, what they have brought, and its end.
#include <string_view>
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "events/passes/BattlePassModel.h"
#include "game/rewards/RewardData.h"

namespace Game {

// Introduces a season once.
class UIPopupBattlePassStartController : public EventWindow<> {
public:
    void PrivateAwake() override;
    void OnCloseClicked() override;
    bool OnBack() override;

private:
    void OnOpen() override;
    void OnGo();
};

// Shows the new tasks of a day, or those that are finished. Closing it turns the finished ones into points.
enum class PassTaskList { NewTask, Complete };
struct PassTasksArgs {
    PassTaskList shows = PassTaskList::Complete;
    bool isNewDay = false;  // the new tasks follow the finished ones
};
class UIPopupBattlePassRefreshController : public EventWindow<PassTasksArgs> {
public:
    void PrivateAwake() override;

private:
    void OnOpen() override;
    void Greet();
    void AddNewTasks();
    void AddRow(const TableBattlePassTask* task, int progress);
    void OnDone();
};

// Tells the points that were gained. They are the player's already.
struct PassGainArgs {
    int points = 0;
    bool isNewDay = false;
};
class UIBattlePassRewardController : public EventWindow<PassGainArgs> {
public:
    void PrivateAwake() override;

private:
    void OnOpen() override;
    void OnDone();
};

struct PassSeasonArgs {
    BattlePassModel::Season season = nullptr;
};

// Says goodbye to a season.
class UIPopupBattlePassEndController : public EventWindow<PassSeasonArgs> {
public:
    void PrivateAwake() override;
    bool OnBack() override;

private:
    void OnButton();
};

// Sells the golden side of an ended season to those who went without, or lists what the end has paid.
struct PassEndBuyArgs {
    BattlePassModel::Season season = nullptr;
    enum class Mode { EndBuy, Receive } mode = Mode::EndBuy;
};
class UIPopupBattlePassEndBuyController : public EventWindow<PassEndBuyArgs> {
public:
    void PrivateAwake() override;
    bool OnBack() override;

private:
    void OnOpen() override;
    void ShowPrizes(const ResList& rewards);
    void OnClose();
    void OnPurchase(int season);

    std::vector<RewardData> tiles;
};

}
