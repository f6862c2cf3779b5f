#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/events/EventEnum.h"
#include "events/offers/kit/OfferModel.h"
#include "events/offers/kit/StepOffer.h"
#include "events/offers/streak/ContinueRechargeConfigManager.h"
#include "sdk/storage/records/PackEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIThreeDayStreakDeal = "Activity/ThreeDayStreakDeal/UIThreeDayStreakDeal";
inline constexpr std::string_view UIThreeDayStreakDealBuyAll = "Activity/ThreeDayStreakDeal/UIThreeDayStreakDealBuyAll";
}

namespace Game {

enum class ResourceState { None, Open, Finish, Lock };

// Three Mornings: a row of packs that are taken in order. A paid pack unlocks at the device's next midnight after the
// one before it was taken, a free one at once. Whoever has packs left at the end is offered one pack for all, once.
class ContinueRechargeModel : public OfferModel<StorageContinueRecharge, StepOffer>,
                              public OneActivity<ContinueRechargeModel> {
public:
    using Pack = Config::ContinueRechargeResource;

    ContinueRechargeModel();

    // --- The day packs

    const std::vector<const Pack*>& GetContinueRechargeResources() const { return packs; }
    bool HasPacks() const override;
    int GetCurIndex() const override { return Storage().getIndex; }
    void SetCurIndex(int index) override;
    const ChainStep* StepAt(int index) const override;
    std::string GetCurIndexLeftTimeString() const;  // until the current pack's day begins
    bool UnlocksBeforeEnd() const { return TimeToUnlockDay() < GetActivityLeftTime(); }

    struct PackState {
        ResourceState state;
        bool curIndexCanUnLock = false;
    };
    // Records the unlock of a pack whose time has come. That one call still answers Lock and sets the flag, so that the
    // view can play the unlock.
    PackState GetState(const Pack& row, int index);
    // Gives a free pack, or starts the purchase of a paid one. Does nothing unless the pack is open. `shown` is the
    // pack as the window shows it; other sheets may have come since.
    void ContinueRechargeGetReward(int index, const Pack* shown = nullptr);

    // --- The pack after the end

    ResList BuyAllRewards() const;
    Deal BuyAllDeal() const;

    std::optional<Deal> FindDeal(int shopId) const override;

    // --- Pop-ups: each opens its window if it is due

    bool CanShowEnterGame();
    bool CanShowNewUnLock();
    bool CanShowBuyAll();

    // --- For the debug options

    void DebugReset();
    void SetTempCurIndexEndTime(int seconds);

private:
    bool MayBeginRun() const override;
    void OnRunBegins(StorageContinueRecharge& record) override;
    void InitBuyAllStorage() const;
    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduleChecked() override;
    void OnProlonged(StorageContinueRecharge& record, int64_t lastEnd) override;
    ResList Settle(StorageContinueRecharge& record) override;
    Uncollected::Rewards& Owed() const override { return Storage().unCollectRewards; }

    bool PurchaseSuccess(const Deal& deal) override;
    void GrantBuyAll(const Deal& deal);
    Callback<> AnnounceCollected(int index);

    bool IsPackUnlocked(int index) const;
    int64_t TimeToUnlockDay() const;  // milliseconds; 0 once the day has begun
    bool IsRecordPastItsEnd() const;

    static constexpr std::string_view coolTimeKey = "ContinueRechargeModel";
    std::vector<const Pack*> packs;  // of the record's group
};

}
