#pragma once
// Ferry Regatta: a few races against four boats each. Every coin that the player earns is a pennant; the robots gain
// theirs by the minute. When the player has enough of them the race is over for them, their place decides the prize,
// and the next race follows. The run opens with a preview.
//
// A race is created, started by its start window, complete when the player has reached the target, and finished when
// the prize has been collected.
#include <optional>
#include <string_view>
#include <vector>

#include "events/kit/model/EventModel.h"
#include "events/kit/model/Progress.h"
#include "events/kit/robots/NamePool.h"
#include "events/racing/regatta/CityExpressPlayerSortController.h"
#include "tutorial/GuideTypes.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupCityExpressEnd = "Activity/CityExpress/UIPopupCityExpressEnd";
inline constexpr std::string_view UIPopupCityExpressPreview = "Activity/CityExpress/UIPopupCityExpressPreview";
inline constexpr std::string_view UIPopupCityExpressStart = "Activity/CityExpress/UIPopupCityExpressStart";
inline constexpr std::string_view UICityExpressMain = "Activity/CityExpress/UICityExpressMain";
inline constexpr std::string_view UICityExpressOpenBox = "Activity/CityExpress/UICityExpressOpenBox";
inline constexpr std::string_view UICityExpressReward = "Activity/CityExpress/UICityExpressReward";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition CityExpressHomeEntrance{410};
inline constexpr GuideTriggerPosition CityExpressStartUIDes{411};
inline constexpr GuideTargetType CityExpressStartUIBtn{412};
inline constexpr GuideTriggerPosition CityExpressMainUIDes{413};
inline constexpr GuideTriggerPosition CityExpressMainUIProgress{414};

struct CityExpressPrize {
    int rank = 0;  // from 1
    ResList rewards;
};

class CityExpressModel : public EventModel<StorageCityExpress>, public OneActivity<CityExpressModel> {
public:
    CityExpressModel();

    // --- The race

    StorageCityExpressRound* CurRound() const;  // null before the first
    static bool IsComplete(const StorageCityExpressRound& round) { return round.score >= round.maxScore; }
    bool IsRacing() const;  // a race has begun, and its prize has not been collected
    bool IsPrizeWaiting() const { return IsRacing() && IsComplete(*CurRound()); }
    bool IsAllDone() const;
    int MyRank() const;                  // from 1, or 0 without a race
    std::string GetRoundString() const;  // "2/4"
    Progress ToTarget() const;

    bool CreateRound();  // the next one; false if there is none, or if the present one is not finished
    void StartRound();   // the robots set off; does nothing the second time
    void AddStar(int count);
    int GetStar() const { return CurRound() ? CurRound()->score.Get() : 0; }
    void UpdateAll();
    // Finishes a race that is complete and pays its prize. Returns nothing if there is none.
    std::optional<CityExpressPrize> CollectRound();
    std::vector<int> FinishedRanks() const { return FinishedRanks(Storage()); }

    // --- Windows and icons. Those that return a bool belong to the pop-up queue too.

    void TryOpenMain();  // whatever the player has to see now
    bool CanShowPreheatPopupEachDay();
    bool CanAutoShowStartPopup();
    bool CanShowUnCollectRewardsUI();  // says goodbye after the end
    bool ShowEntrance() const { return !Storage().isFinish; }
    void CompletedStorageActivity(std::string_view week);  // the player has seen its end

    // Where the boats lay when the main window was last open: for each seat the buoy, and the player's last.
    struct Berths {
        int round = 0;
        std::vector<int> points;
    };
    OfPlayer<Berths> seen;

    // --- Debug options

    void SetStar(int count) { AddStar(count - GetStar()); }
    void DebugReset();

private:
    static constexpr std::string_view coolTimeKey = "CityExpress";

    int64_t PreviewLength() const override;
    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    void OnPhaseBegins(EventPhase phase) override;
    void OnProlonged(StorageCityExpress& week, int64_t lastEnd) override;
    ResList Settle(StorageCityExpress& week) override;
    void ShowSettled(const ResList& rewards) override;
    bool IsStillNeeded(const StorageCityExpress& week) const override;
    std::string RecordKey(std::string_view runId) const override { return std::string(runId); }

    static std::vector<int> FinishedRanks(const StorageCityExpress& week);
    void AddRobots(StorageCityExpressRound& round, const std::vector<int>& ids);

    OfPlayer<NamePool> names;   // that no boat has yet
    OfPlayer<int> settledRank;  // the place for which Settle has paid
    TimerHandle ticks;
};

}
