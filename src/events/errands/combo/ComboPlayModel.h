#pragma once
// The Quick Jig: for twenty minutes, merges that follow each other quickly fill line after line of a tune. Each full
// line pays at once, and the bar on the merge screen tells it when the notes have arrived. Some lines pay with a minute
// in which producers give everything twice.
#include <optional>
#include <string_view>
#include <vector>

#include "events/errands/combo/ComboPlayConfigManager.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "sdk/storage/records/ScoreEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupComboPlayStart = "Activity/ComboPlay/UIPopupComboPlayStart";
inline constexpr std::string_view UIPopupComboPlayEnd = "Activity/ComboPlay/UIPopupComboPlayEnd";
inline constexpr std::string_view UIComboPlayHelp = "Activity/ComboPlay/UIComboPlayHelp";
}

namespace Game {

struct EnergyTap;

class ComboPlayModel : public EventModel<StorageComboPlay>, public OneActivity<ComboPlayModel> {
public:
    using StageRow = Config::ComboPlayStage;

    // What a merge has brought. Everything in it is the player's already.
    struct FilledStage {
        const StageRow* row;
        std::optional<PaidPrize> prize;  // none for double production
    };
    struct Gain {
        int cell, points;
        Vec3 position;
        std::vector<FilledStage> filled;
    };
    CallbackList<const Gain&> gained;

    ComboPlayModel();

    void Join();
    bool CanShowMerge() const { return IsRunning() && Storage().isJoin; }  // the jig is on
    bool IsDoubleProductTime() const { return GetDoubleTime() > 0; }

    void AddScore(int cell, Vec3 position);  // for a merge on the main board
    void AddPoints(int points, int cell, Vec3 position);
    void TryProduct(const EnergyTap& tap);  // gives the output once more while production is doubled

    // --- What the bar shows

    std::vector<const StageRow*> CurGroupList() const { return StagesOf(Storage()); }  // in their order
    const StageRow* CurStageConfig() const;
    const StageRow* GetNextConfig(const StageRow& stage) const;  // the first one follows the last
    const StageRow* DoubleStage() const;                         // null if the group has none
    int64_t GetDoubleTime() const;                               // what is left of it in milliseconds
    float GetDoubleProgress() const;

    // --- Pop-ups

    bool CanShowJoin();  // the player joins with the start window, if a whole jig still fits into the run
    bool CanShowJoinEnd();

private:
    void OnScheduled() override;
    ResList Settle(StorageComboPlay& record) override;

    static std::vector<const StageRow*> StagesOf(const StorageComboPlay& record);
    void FillStages();
    std::vector<const StageRow*> TakeUnpaid(StorageComboPlay& record) const;
    std::vector<FilledStage> PayStages();
};

}
