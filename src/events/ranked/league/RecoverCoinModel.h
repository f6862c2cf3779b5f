#pragma once
// Stargazers' League: whoever has finished everything at home gets stars for orders in place of coins, buys more of
// them, and is ranked by them for a week. Only the final rank pays.
//
// The weeks are dates that come with the run; a run without dates is one week. The record of each week is its leader
// board at the same time, and stays until its reward has been collected.
#include "events/kit/model/EventModel.h"
#include "events/ranked/league/RecoverCoinConfigManager.h"
#include "events/ranked/league/StarLeagueBoard.h"

namespace Game {

class RecoverCoinModel : public EventModel<StorageRecoverCoin>, public OneActivity<RecoverCoinModel> {
public:
    RecoverCoinModel();

    StarLeagueBoard& LeaderBoard() { return board; }

    // --- Weeks

    struct Dates {
        int week = 0;  // 0 between two weeks
        int64_t start = 0, end = 0;
    };
    std::vector<Dates> Weeks() const;
    Dates ThisWeek() const;
    LeagueWeek CurrentWeek() const;  // null until the player has been invited to it
    bool IsStart() const;            // the player takes part in the current week
    void Join();
    std::string SkinName() const;

    // --- Stars

    int GetStar() const;
    int MyRank() const;  // 0 while the player does not take part
    void AddStar(int count);
    // What the next stars cost.
    const Config::RecoverCoinExchangeStarConfig& NextOffer() const;
    bool BuyStars();

    // --- Windows, each in its own turn

    bool CanShowNewNodeTipUI();     // there is more to decorate than in the week before
    bool CanShowAllNodeFinishUI();  // nothing is left to decorate
    bool CanShowActivityStartUI();
    bool CanShowMainUIPerDay();
    void OpenMain();
    void WatchWeek();  // offers the reward of a week that has just ended

    bool isUseRobot = false;  // for trials: new weeks are played against robots

private:
    void OnScheduled() override;
    void BeginWeek();

    StarLeagueBoard board;
    int lastFinishNodeId = 0;  // the room that was finished last, since the game started
    OfPlayer<int> watchedWeek;
};

inline RecoverCoinModel& League() {
    return RecoverCoinModel::Instance();
}

}
