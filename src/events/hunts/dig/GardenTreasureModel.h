#pragma once
// Button's Big Dig. Things lie under a lawn, and spades and firecrackers uncover them. A lawn pays when all of its
// things are found, and the next one comes. After the last one the event is over for the player: nothing leads to it
// any more, and energy brings no spades. What is left of them still digs the random lawns that follow.
#include <algorithm>
#include <optional>
#include <string_view>
#include <vector>

#include "events/hunts/Hunt.h"
#include "events/hunts/dig/GardenTreasureConfigManager.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/Progress.h"
#include "events/kit/model/RewardTrack.h"
#include "events/kit/packs/EventPacks.h"
#include "events/kit/score/EnergyMeter.h"
#include "sdk/storage/records/BoardTreasure.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupGardenTreasureStart = "Activity/GardenTreasure/UIPopupGardenTreasureStart";
inline constexpr std::string_view UIGardenTreasureMain = "Activity/GardenTreasure/UIGardenTreasureMain";
inline constexpr std::string_view UIGardenTreasureHelp = "Activity/GardenTreasure/UIGardenTreasureHelp";
inline constexpr std::string_view UIPopupGardenTreasureGift = "Activity/GardenTreasure/UIPopupGardenTreasureGift";
inline constexpr std::string_view UIPopupGardenTreasureNoItem = "Activity/GardenTreasure/UIPopupGardenTreasureNoItem";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition GardenTreasureStart{3301};
inline constexpr GuideTriggerPosition GardenTreasureOpenGrid{3302};

struct EnergyTap;

// What one tool has done. All of it is the player's already.
struct DigResult {
    std::vector<int> cells;                // are open now, and were not before
    std::vector<int> things;               // were found, by their place in the lawn's list
    int progress = 0;                      // now, on the track to which that lawn belongs
    std::optional<PaidPrize> prizes = {};  // of the lawn, if everything in it is found
};

class GardenTreasureModel : public EventModel<StorageGardenTreasure>,
                            public OneActivity<GardenTreasureModel>,
                            public Hunt,
                            public EventPacks {
public:
    static constexpr std::string_view GoodbyeWindow = "Activity/GardenTreasure/UIPopupGardenTreasureEnd";

    GardenTreasureModel();
    bool IsAvailable() const override { return EventModel::IsAvailable() && !IsFinished(); }

    // --- Lawns

    bool IsFinished() const { return Storage().isRandomLevel; }  // with the lawns that have an order
    bool CanPlay() const override { return IsRunning() && !IsFinished(); }
    bool HasSearched() const override { return Storage().showLevelId > 1 || !Storage().openGrids.IsEmpty(); }
    std::optional<Lawn> CurrentLawn() const { return Sheets().GetBoardData(Storage().boardId, IsFinished()); }
    bool IsOpen(int cell) const { return Storage().openGrids.Contains(cell); }
    bool IsFound(int thing) const { return Storage().getShapes.Contains(thing); }

    // A lawn is worth a hundred on the track, whatever lies in it. Each random lawn is a track by itself.
    RewardTrack Track() const;
    int GetProgress() const;

    // --- Tools: GardenShovel and GardenBomb

    void TryProductShovel(const EnergyTap& tap);
    Progress ToNextShovel() const { return Meter().State(); }  // in energy
    // Uses one at a cell. Returns nothing, and changes nothing, if the cell is open already or no such tool is left.
    std::optional<DigResult> Dig(int tool, int cell);

    // --- Windows and packs

    bool HasStarted() const override { return IsRunning(); }
    void Start() override;
    void OpenPacks(bool isOutOfTools) const override;
    bool CanShowUI();
    bool SayGoodbye();  // opens the last window, once, for whoever has dug
    void RecordEnterLevelCount();
    std::vector<Deal> Packs() const override;

private:
    enum ActivityStatus { Incomplete = 2, Completed = 3 };
    using Level = GardenTreasureLevelConfig;

    static const GardenTreasureConfigManager& Sheets() { return GardenTreasureConfigManager::Instance(); }
    const GardenTreasureSetingConfig& Rules() const { return *Sheets().GetSettingConfig(Storage().payLevelGroup); }
    EnergyMeter Meter() const;
    int GetCurrentLevelId() const { return IsFinished() ? Storage().randomLevelId : Storage().normalLevelId; }
    const Level* GetCurrentLevelConfig() const {
        return Sheets().GardenTreasureLevelConfigList.Find(GetCurrentLevelId());
    }
    int GetNormalIndex() const;
    size_t LawnsDone() const { return static_cast<size_t>(std::max(Storage().showLevelId - 1, 0)); }
    void DealOut(StorageGardenTreasure& record, const Level& level) const;
    bool LiesBare(const BuriedThing& thing) const;
    void FindThings(const Lawn& lawn, DigResult& result);
    void FinishLawn(DigResult& result);
    void GoToRandomLawn();
    void ReportLawn() const;

    int64_t PreviewLength() const override;
    void ClearForNewRun(StorageGardenTreasure& record) override;
    void OnRunBegins(StorageGardenTreasure& record) override;
    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(StorageGardenTreasure& record) override;
    void GrantPack(const Deal& deal) override;
};

}
