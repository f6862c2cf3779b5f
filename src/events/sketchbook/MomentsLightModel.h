#pragma once
// The rules of June's Sketchbook. Energy brings brushes, and each brush paints one step of a picture: first the pencil
// drawing, then one colour after the other. A finished picture pays its prize and opens the next one. Brushes that are
// left at the end are swapped for something else.
#include <optional>
#include <string>
#include <vector>

#include "common/events/Event.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/Progress.h"
#include "events/kit/packs/EventPacks.h"
#include "events/kit/score/EnergyMeter.h"
#include "events/sketchbook/SketchbookSheets.h"
#include "sdk/storage/records/Journeys.h"
#include "tutorial/GuideTypes.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIMomentsLightMain = "Activity/MomentsLight/UIMomentsLightMain";
inline constexpr std::string_view UIMomentsLightDrawing = "Activity/MomentsLight/UIMomentsLightDrawing";
inline constexpr std::string_view UIMomentsLightShop = "Activity/MomentsLight/UIMomentsLightShop";
inline constexpr std::string_view UIPopupMomentsLightFail = "Activity/MomentsLight/UIPopupMomentsLightFail";
inline constexpr std::string_view UIPopupMomentsLightNotice = "Activity/MomentsLight/UIPopupMomentsLightNotice";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition MomentsLightEntrance{2401};
inline constexpr GuideTriggerPosition MomentsLightEnter{2402};
inline constexpr GuideTriggerPosition MomentsLightDraw{2403};
inline constexpr GuideTriggerPosition MomentsLightFunction{2404};

struct EnergyTap;

namespace EventEnum {
// Also tells that the shop has sold something; both counts are the same then.
inline constexpr Event<int /*before*/, int /*now*/> MomentsLightBrushChanged{"MomentsLightBrushChanged"};
}

// What one brush has painted. The prize is the player's already.
struct BrushStroke {
    int step = 0;  // from 0
    bool isLast = false;
    std::optional<PaidPrize> prize = {};
};

class MomentsLightModel : public EventModel<StorageMomentsLight>,
                          public OneActivity<MomentsLightModel>,
                          public EventPacks {
public:
    enum class MomentsLightPicStatus { Locked, Unlocked, Drawing, Completed };

    MomentsLightModel();

    // --- Brushes

    int GetBrush() const { return Storage().brush; }
    int GetAllBrushes() const;  // also those that wait for the next run
    void AddBrush(int delta);
    void BagSpareBrushes();  // older versions kept those for the next run in the record
    void OnProduct(const EnergyTap& tap);
    Progress ToNextBrush() const { return Meter().State(); }  // in energy

    // --- Pictures

    // In the order in which they open.
    const std::vector<const MomentsLightPic*>& GetMomentsLightPics() const { return pictures; }
    const MomentsLightPic* FindPic(int picId) const;  // null if there is none
    MomentsLightPicStatus GetPicStatus(int picId) const;
    int StepsOf(int picId) const;              // that are painted, never more than it has
    const MomentsLightPic* PicInPlay() const;  // the one to paint; null when all are done
    bool IsAllPicsCompleted() const { return !pictures.empty() && !PicInPlay(); }
    bool CanPaint() const { return IsRunning() && GetBrush() > 0 && PicInPlay(); }
    // Spends a brush. Returns nothing, and changes nothing, if there is none or the picture cannot be painted.
    std::optional<BrushStroke> Paint(int picId);

    // A picture that has opened shows that once. The first one is open from the start.
    bool IsOpeningUnseen(int picId) const;
    void NoteOpeningSeen(int picId) { Storage().picStatusDic.GetOrAdd(picId)->isPlayUnlockAni = true; }

    // --- The shop

    const StorageList<StorageStoreItem>& GetMomentsLightDailyItems();  // makes those of a new day
    std::string GetRefreshText() const;
    bool IsDailyShopHaveFreeItem();
    bool BuyDailyItem(size_t place);  // free or for gems; returns false if the player cannot have it
    void TakeForVideo(StorageStoreItem& item) { GiveDailyItem(item, "rv"); }  // the player has watched it
    int BundlesLeft(const MomentsLightBundleItem& bundle) const;
    std::vector<Deal> Packs() const override;

    // --- The end

    ResData GetMomentsLightExchangeResConfig() const;  // for one brush

private:
    static const MomentsLightConfigManager& Sheets() { return MomentsLightConfigManager::Instance(); }
    enum PrizeState { ToCome = 1, Paid = 2 };

    const MomentsLightTask& GetCurrentTaskConfig() const;
    EnergyMeter Meter() const;
    void UnlockPicInPlay();
    std::optional<PaidPrize> FinishPic(const MomentsLightPic& pic);
    void FinishPaintedPics();
    void FillDailyItems();
    void GiveDailyItem(StorageStoreItem& item, const char* paidWith);
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;

    void ClearForNewRun(StorageMomentsLight& record) override;
    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    void OnPhaseBegins(EventPhase phase) override;
    ResList Settle(StorageMomentsLight& record) override;
    void ShowSettled(const ResList& rewards) override;

    std::vector<const MomentsLightPic*> pictures;
};

inline MomentsLightModel& Sketchbook() {
    return MomentsLightModel::Instance();
}

}
