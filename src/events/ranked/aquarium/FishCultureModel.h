#pragma once
// The Aquarium: merges and orders bring shells, and shells buy the fish of a tank, one after the other. Each pays its
// rent at once. The run opens with a preview and ends with a farewell; in both, no shells come in.
//
// The main window buys whatever the shells are enough for, so that the player sees every fish arrive. What it could
// buy is theirs all the same: Settle buys it at the latest.
#include <cstdint>
#include <string>
#include <vector>

#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/Progress.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/ranked/aquarium/FishCultureConfigManager.h"
#include "sdk/storage/records/LeaderBoards.h"
#include "tutorial/GuideTypes.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIFishCultureBoardMain = "Activity/FishCulture/UIFishCultureBoardMain";
inline constexpr std::string_view UIPopupFishCulturePreview = "Activity/FishCulture/UIPopupFishCulturePreview";
inline constexpr std::string_view UIFishCultureMain = "Activity/FishCulture/UIFishCultureMain";
inline constexpr std::string_view UIPopupFishCultureShopBuy = "Activity/FishCulture/UIPopupFishCultureShopBuy";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition FishCultureEntrance{3500};
inline constexpr GuideTriggerPosition FishCultureStart{3501};

class FishCultureModel : public EventModel<StorageFishCulture>, public OneActivity<FishCultureModel> {
public:
    using Fish = Config::FishCultureRewardConfig;

    FishCultureModel();

    // --- Shells

    int GetScore() const { return Storage().curScore; }
    void AddScore(int change, const std::string& reason);  // the reason is for analytics

    // --- The fish, in the order in which they move in

    std::vector<const Fish*> AllFish() const { return FishOf(Storage()); }
    int CountBought() const;
    const Fish* GetNextFish() const { return NextFishOf(Storage()); }  // null when everybody is in
    bool CanBuy() const;
    PaidPrize BuyFish();  // the next one; ask CanBuy first
    Progress ToNextFish() const;

    enum class ActivityStatus : int { None, NotParticipated, Incomplete, Completed, CompletedEarly };
    ActivityStatus GetActivityStatus() const;

    // --- The leader board

    CommonLeaderBoardModel& LeaderBoard() { return leaderBoard; }
    LeaderBoardRecord Board() const { return leaderBoard.GetLeaderBoardStorage(ActivityId); }  // null without a run

    // --- Windows and icons

    void Open();  // the main window, or the announcement during the preview
    bool CanShowPreheatPopupEachDay();
    bool CanShowStartPopup();   // once in a run
    bool CanShowFinishPopup();  // once in the farewell, for whoever took part
    bool TimeCheckGetReward();  // whenever the next fish can move in
    bool CanShowGuide() const;

    void Clear();  // for the debug options
    void BeginFarewell();

private:
    using Record = StorageFishCulture;

    int64_t PreviewLength() const override;
    int64_t FarewellLength() const override;
    void OnRunBegins(Record& record) override;
    void OnScheduled() override;
    void OnPhaseBegins(EventPhase phase) override;
    ResList Settle(Record& record) override;

    static std::vector<const Fish*> FishOf(const Record& record);
    static const Fish* NextFishOf(const Record& record);
    static ResList LetIn(const Fish& fish, Record& record);
    void NoteAffordable();

    CommonLeaderBoardModel leaderBoard;
};

inline FishCultureModel& Aquarium() {
    return FishCultureModel::Instance();
}

}
