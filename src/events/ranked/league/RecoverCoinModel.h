#pragma once
// Stargazers' League: whoever has finished everything at home gets stars for orders in place of coins, buys more of
// them, and is ranked by them for a week. Only the final rank pays.
//
// The weeks are dates that come with the run; a run without dates is one week. The record of each week is its leader
// board at the same time, and stays at least until its reward has been collected.
#include <optional>
#include <string>
#include <vector>

#include "events/kit/model/EventModel.h"
#include "events/ranked/league/RecoverCoinConfigManager.h"
#include "events/ranked/league/StarLeagueBoard.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIRecoverCoinMain = "Activity/RecoverCoin/UIRecoverCoinMain";
inline constexpr std::string_view UIRecoverCoinStart = "Activity/RecoverCoin/UIRecoverCoinStart";
inline constexpr std::string_view UIPopupRecoverCoinFinish = "Activity/RecoverCoin/UIPopupRecoverCoinFinish";
inline constexpr std::string_view UIRecoverCoinBuy = "Activity/RecoverCoin/UIRecoverCoinBuy";
inline constexpr std::string_view UIRecoverCoinEnd = "Activity/RecoverCoin/UIRecoverCoinEnd";
inline constexpr std::string_view UIPopupRecoverCoinNewDecoArea = "Activity/RecoverCoin/UIPopupRecoverCoinNewDecoArea";
}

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
    int64_t WeekTimeLeft() const;  // milliseconds; 0 between two weeks
    std::string WeekTimeText() const;
    std::string SkinName() const override;           // of the current week
    void PushActionAfterWeekEnd(Callback<> action);  // runs once, when the player has collected a week's reward
    void OnWeekCollected();

    // --- Stars

    int GetStar() const;
    int MyRank() const;  // 0 until the player takes part and the server has found their place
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

    // --- For trials

    bool isUseRobot = false;  // new weeks are played against robots
    void SetWeekEnd(int seconds);
    int SecondsToNextWeek() const;  // 0 during a week, and if none is to come
    void SetNextWeekStart(int seconds);

private:
    std::vector<std::string> SkinsInUse() const override;
    void OnScheduled() override;
    void FreeNumbers();
    void BeginWeek();
    void ChooseFiles();
    void NoteFiles();
    void NoteFinished(int nodeId);
    void Watch();  // The reward of a week that has just ended is offered at once, and at home the invitation, too.

    StarLeagueBoard board;
    TimerHandle watching;
    OfPlayer<std::optional<int>> watchedWeek;
    OfPlayer<int> lastFinishNodeId;  // what was finished last, since the player came
    OfPlayer<bool> hasJustFinished;
    OfPlayer<std::vector<Callback<>>> afterWeekEnd;
};

inline RecoverCoinModel& League() {
    return RecoverCoinModel::Instance();
}

}
