#pragma once
// Goose Chase: the player runs one race after another against four robots, and scores by spending energy. The first
// to reach the target ends the race. A win pays and leads to the next race; a loss repeats it.
#include <functional>
#include <string_view>

#include "events/racing/rounds/RaceChain.h"
#include "events/racing/rounds/RaceModel.h"
#include "platform/core/Math.h"
#include "tutorial/GuideTypes.h"

namespace Config {
struct SoloRacingReward;
}

namespace Game::UINameConst {
inline constexpr std::string_view UISoloRacingMain = "Activity/SoloRacing/UISoloRacingMain";
inline constexpr std::string_view UISoloRacingStart = "Activity/SoloRacing/UIPopupSoloRacingStart";
inline constexpr std::string_view UISoloRacingFail = "Activity/SoloRacing/UIPopupSoloRacingFail";
inline constexpr std::string_view UISoloRacingEnd = "Activity/SoloRacing/UIPopupSoloRacingEnd";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition SoloRacingStart{2901};
inline constexpr GuideTargetType SoloRacingItemResource{2902};
inline constexpr GuideTargetType SoloRacingPlay{2903};
inline constexpr GuideTriggerPosition SoloRacingSelf{2904};
inline constexpr GuideTargetType SoloRacingEnd{2905};

class SoloRacingModel : public RaceModel<StorageSoloRacing>, public OneActivity<SoloRacingModel> {
public:
    using Row = Config::SoloRacingReward;
    SoloRacingModel();

    // --- The sequence of races

    const Row* CurRacing() const;  // null before the first join
    const Row* NextRace() const;   // the one that a join would begin
    static ResList RewardsOf(const Row* race);

    bool IsAllDone() const;

    // --- One race

    void JoinOrInitRacing();
    void AddScore(int score, Vec3 scrPos);

    Racer Me() const { return Race().Me(); }
    Racer LeadingRobot() const;

    // --- Windows and icons. The two tests are the pop-up queue's.

    void TryOpenMain();
    bool CanShowJoinRacing();
    bool CanShowEnd();
    bool ShowEntrance() const { return IsRunning() && !IsAllDone(); }
    bool ShowRedPoint() const { return ShowEntrance() && !IsJoinRacing(); }

    // --- Debug options

    void AddScoreDebug(int collection) { AddScore(collection, {}); }
    void SetRobotScore(int score);
    void DebugReset();

private:
    static constexpr std::string_view coolTimeKey = "SoloRacing";

    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    RobotRace RaceOf(StorageSoloRacing& record) const override;
    RaceResult Award(StorageSoloRacing& record) override;
    void Announce(const RaceChange& change) override;
    bool OpenResult() override;

    std::function<RobotPlan(int seat)> RobotPlans() const;  // of the current race
    void FlyScore(int count, Vec3 scrPos) const;

    RaceChain<Row> chain;
};

}
