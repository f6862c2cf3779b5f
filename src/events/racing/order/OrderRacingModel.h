#pragma once
// Stepping Stones: twenty racers cross a pond from stone to stone. Served orders carry the player on while the time for
// a stone lasts. How many robots hop on is drawn when a stage begins; the others fall in. Whoever has crossed shares
// the prize and goes on to the next round; whoever has not may try the same one again.
//
// A stage that is over waits (isProgressDone) until the main window has shown it, and no time runs meanwhile.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "events/kit/model/EventModel.h"
#include "events/kit/robots/RobotRace.h"
#include "events/racing/rounds/RaceChain.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "liveops/schedule/CollectionActivityMonitor.h"
#include "tutorial/GuideTypes.h"

namespace Config {
struct OrderRacingReward;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIOrderRacingMain = "Activity/LavaChallenge/UILavaChallengeMain";
inline constexpr std::string_view UIOrderRacingStart = "Activity/LavaChallenge/UIPopupLavaChallengeStart";
inline constexpr std::string_view UIOrderRacingFail = "Activity/LavaChallenge/UIPopupLavaChallengeFail";
inline constexpr std::string_view UIOrderRacingEnd = "Activity/LavaChallenge/UIPopupLavaChallengeEnd";
inline constexpr std::string_view UIOrderRacingOpenBox = "Activity/LavaChallenge/UILavaChallengeOpenBox";
inline constexpr std::string_view UIOrderRacingHelp = "Activity/LavaChallenge/UILavaChallengeHelp";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition OrderRacingStart{3001};
inline constexpr GuideTargetType OrderRacingPlay{3002};
inline constexpr GuideTriggerPosition OrderRacingHelp{3003};

struct OrderRaceResult {
    bool isWon = false;
    ResData pool, share;                      // of a won round; the share has been paid
    Racers partners;                          // the robots that have crossed as well
    CurrencyGroupManager::Expected expected;  // the share, until it has been shown
};

class OrderRacingModel : public EventModel<StorageOrderRacing>, public OneActivity<OrderRacingModel> {
public:
    using Row = Config::OrderRacingReward;
    OrderRacingModel();

    // --- The sequence of rounds

    const Row* CurRacing() const;  // null before the first join
    const Row* NextRound() const;  // the one that a join would begin
    bool CanJoin() const { return !HasJoined() || Storage().isAward; }
    bool IsAllDone() const;

    // --- One round

    void JoinOrInitRacing();
    void AddScore(int score);
    void CalRacingEnd();      // ends the stage if its target is reached or its time is up
    void AutoNextProgress();  // begins the next stage, once the last one has been shown
    // Closes a round that is over, and pays the player's share. Returns nothing if no result is waiting.
    std::optional<OrderRaceResult> TakeResult();

    Racer Me() const;
    bool HasPassed() const { return Me() && Me()->isDone; }
    bool HasPassedNext() const;  // what was served before the hop is enough for the stone after it
    bool IsJoinRacing() const { return HasJoined() && !Storage().isDone && !Storage().isProgressDone; }
    bool IsStageWaiting() const { return Storage().isProgressDone && !Storage().isAward; }
    bool HasResultWaiting() const { return Storage().isDone && !Storage().isAward; }
    int OrdersToNextStone() const;     // 0 unless a stage is running
    float GetProgressEndTime() const;  // the share of the stage's time that is left
    std::string GetProgressEndTimeString() const;

    // --- Windows and icons

    void TryOpenMain();
    bool CanShowJoinRacing();
    bool TimeCheckRacingEnding();  // opens the main window on a stage that waits to be shown
    bool CanShowEnd();
    bool ShowEntrance() const { return IsRunning() && !IsAllDone(); }
    bool ShowRedPoint() const { return ShowEntrance() && (!HasJoined() || Storage().isProgressDone); }

    // --- Debug options

    void SetProgressEndTime(int seconds);
    void DebugReset();

private:
    static constexpr std::string_view coolTimeKey = "OrderRacing";

    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(StorageOrderRacing& record) override;
    void OnProlonged(StorageOrderRacing& record, int64_t lastEnd) override;
    void CleanUp(StorageOrderRacing& record) override;

    bool HasJoined() const { return Storage().curRacingIndex > 0; }
    void InitRacingPlayer(const Row& round);
    void BeginStage(const Row& round, int stage, const std::vector<int>& entrants);
    void OnCollect(int kind, int count, int target);
    int64_t StageTimeLeft() const;
    void CrossIfNoStageIsLeft();
    void CrossIfAllIsServed(StorageOrderRacing& record);
    void PassIfNoOrderIsLeft();

    RaceChain<Row> chain;
    CollectionActivityMonitor monitor;
    TimerHandle stageWatch;
};

}
