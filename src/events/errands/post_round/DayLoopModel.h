#pragma once
// Lila's Round: for a day from joining, merges, orders and spent gems bring letters. They take Lila up the lane from
// gate to gate, and each gate pays. The window pays what she has reached, or the end of the day does.
#include <string_view>
#include <utility>
#include <vector>

#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/Progress.h"
#include "events/kit/model/RewardTrack.h"
#include "events/kit/score/ScoreSources.h"
#include "sdk/storage/records/ScoreEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIDayloopMain = "Activity/DayLoop/UIDayloopMain";
}

namespace Game {

class DayLoopModel : public EventModel<StorageDayLoop>, public OneActivity<DayLoopModel> {
public:
    DayLoopModel();

    bool IsCanShowActivity() const;  // not without a group, and not after the last gate
    bool CanAddScore() const { return IsCanShowActivity() && Storage().isJoin; }
    void Join();

    // --- Letters

    void AddScore(const ScoreGain& gain);
    void AddDiamondScore(int spent);
    int GetTotoalScore() const { return Storage().totalScore; }

    // --- Gates

    RewardTrack Track() const { return TrackOf(Storage()); }
    Progress ToNextGate() const;  // in letters altogether
    int CountReached() const;     // those that are not paid yet
    bool IsGetReward(int id) const { return Storage().getRewardIds.Contains(id); }
    // Pays every gate that has been reached, and returns the prizes by the gates' ids.
    std::vector<std::pair<int, PaidPrize>> PayReached();

    // --- Pop-ups

    bool CanShowJoin();
    bool CanPopReward();
    static void OpenDayLoopPanel();

private:
    ResList Settle(StorageDayLoop& record) override;
    void FollowSheets() override;

    static RewardTrack TrackOf(const StorageDayLoop& record);
    static std::vector<RewardTrack::Step> TakeReached(StorageDayLoop& record);
};

}
