#pragma once
#include <optional>
#include <string_view>

#include "events/offers/daily/DailyGiftConfigManager.h"
#include "events/offers/kit/OfferModel.h"
#include "sdk/storage/records/PackEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupDailyGiftPack = "Activity/DailyGiftPack/UIPopupDailyGiftPack";
}

namespace Game {

// Elevenses: a short list of packs that are sold one after another. After a day with a purchase, the list begins again
// at the device's midnight, and the spend tier chooses the group anew.
class DailyGiftModel : public OfferModel<StorageDailyGift>, public OneActivity<DailyGiftModel> {
public:
    using Pack = Config::DailyGiftReward;

    DailyGiftModel();

    int GetGroupId() const { return Storage().groupId; }
    int GetCurIndex() const { return Storage().buyNum; }
    const Config::DailyGiftConfig* GetCurrentConfig() const;
    // Returns the pack on offer, or null. It first begins a new day in the record if one has come.
    const Pack* GetCurrentRewards() const;
    bool HasPacks() const override { return GetCurrentRewards(); }

    struct BuyProgress {
        int bought, perDay;
    };
    BuyProgress GetBuyProgress() const;

    std::optional<Deal> FindDeal(int shopId) const override;

    void OpenDailyGiftUI() const;
    bool CanShowUI() const;  // opens the window if it has not popped up today

    // --- For the debug options

    void DebugClear() { RestartRun(); }
    void DebugSetDay() { Storage().buyTime = 1; }

private:
    bool MayBeginRun() const override { return IsUnlocked(); }  // the run arrives two levels early
    void OnRunBegins(StorageDailyGift& record) override;
    bool PurchaseSuccess(const Deal& deal) override;
    std::string CurrentRound() const override;
    void RollOverDay() const;
    int FindPlaceOnOffer() const;  // in the day's list; -1 if all is sold

    static constexpr std::string_view coolTimeKey = "activity_daily_gift_cool_time";
};

}
