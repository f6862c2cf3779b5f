#pragma once
// Lantern Dash: the player races four robots home, one race after another. Every coin that they earn is a step. Whoever
// finishes among the paid places wins a prize and moves on; whoever does not runs the same race again. After the last
// race only the leader board goes on, which counts all coins of the run.
//
#include <functional>
#include <optional>
#include <string_view>

#include "events/kit/model/Progress.h"
#include "events/racing/rounds/RaceChain.h"
#include "events/racing/rounds/RaceModel.h"
#include "events/racing/rounds/RaceWithPlaces.h"
#include "events/racing/rounds/SpeedRaceLeaderBoard.h"
#include "sdk/storage/records/LadderRaces.h"
#include "tutorial/GuideTypes.h"

namespace Config {
struct CoinRaceRacingReward;
}

namespace Game::UINameConst {
inline constexpr std::string_view UICoinRaceRacingMain = "Activity/CoinraceRacing/UICoinraceRacingMain";
inline constexpr std::string_view UICoinRaceRacingStart = "Activity/CoinraceRacing/UIPopupCoinraceRacingStart";
inline constexpr std::string_view UICoinRaceRacingFail = "Activity/CoinraceRacing/UIPopupCoinraceRacingFail";
inline constexpr std::string_view UICoinRaceRacingOpenBox = "Activity/CoinraceRacing/UICoinraceRacingOpenBox";
inline constexpr std::string_view UICoinRaceRacingEnd = "Activity/CoinraceRacing/UIPopupCoinraceRacingEnd";
inline constexpr std::string_view UICoinRaceRacingLeaderBoardMain =
    "Activity/CoinraceRacing/UICoinraceRacingLeaderBoardMain";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition CoinRaceRacingStart{2801};
inline constexpr GuideTargetType CoinRaceRacingItemResource{2802};
inline constexpr GuideTargetType CoinRaceRacingPlay{2803};
inline constexpr GuideTriggerPosition CoinRaceRacingSelf{2804};
inline constexpr GuideTargetType CoinRaceRacingEnd{2805};

class CoinRaceRacingModel : public RaceModel<StorageCoinRaceRacing>,
                            public OneActivity<CoinRaceRacingModel>,
                            public RaceWithPlaces {
public:
    using Row = Config::CoinRaceRacingReward;
    CoinRaceRacingModel();

    const SpeedRaceEvents& Events() const override;
    SpeedRaceLeaderBoard& LeaderBoard() { return leaderBoard; }

    // --- The chain of races

    const Row* CurRacing() const { return RowOf(Storage()); }  // null before the first join
    const Row* GetNextConfig() const;                          // the race that a join would begin
    bool CanJoin() const { return !IsAllDone() && RaceModel::CanJoin(); }
    bool IsAllDone() const;

    // --- One race

    void JoinOrInitRacing();
    void AddScore(int score);
    ResList PrizeInReach() const;  // what the player would win by finishing now

    // --- Windows and icons

    std::optional<RaceStanding> Standing() const override;  // on the leader board after the last race
    Progress ToTarget() const;
    void TryOpenMain();
    bool ShowEntrance() const { return IsRunning() && (!IsAllDone() || leaderBoard.Current()); }
    bool ShowRedPoint() const { return IsRunning() && !IsAllDone() && !IsJoinRacing(); }
    bool CanShowJoinRacing();
    bool TimeCheckRacingEnding() override { return RaceModel::TimeCheckRacingEnding(); }

    // --- Debug options

    void DebugReset();
    void DebugReset1();  // lets the start window pop up again today
    void SetRobotScore(int index, int score);

private:
    using Record = StorageCoinRaceRacing;
    static constexpr std::string_view coolTimeKey = "CoinRaceRacing";

    void OnRunBegins(Record& record) override;
    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    RobotRace RaceOf(Record& record) const override;
    bool HasWon(Record& record) const override { return RowOf(record) && RaceModel::HasWon(record); }
    RaceResult Award(Record& record) override;
    void Announce(const RaceChange& change) override;
    bool OpenResult() override;

    const Row* RowOf(const Record& record) const;
    std::function<RobotPlan(int seat)> RobotPlans() const;  // of the current race

    SpeedRaceLeaderBoard leaderBoard;
    RaceChain<Row> chain;
};

}
