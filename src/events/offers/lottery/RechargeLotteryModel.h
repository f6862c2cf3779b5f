#pragma once
// The Lucky Dip: a wheel of twelve prizes, each of which is won once. Its spins come in the order of the sheet, free or
// paid, and each draws by weight among the prizes that are left.
//
// A spin stays unlocked until CompleteSpin, so quitting during the animation loses nothing, and its draw is kept, so
// quitting gains nothing. A paid spin that is still unlocked when the run ends is made for the player.
#include <optional>
#include <string_view>
#include <vector>

#include "events/offers/kit/OfferModel.h"
#include "events/offers/lottery/RechargeLotteryConfigManager.h"
#include "sdk/storage/records/Offers.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIRechargeLotteryMain = "Activity/RechargeLottery/UIRechargeLottery";
}

namespace Game {

class RechargeLotteryModel : public OfferModel<StorageRechargeLottery>, public OneActivity<RechargeLotteryModel> {
public:
    using Spin = Config::RechargeLotteryRecharge;
    using Slot = Config::RechargeLotteryReward;

    RechargeLotteryModel();

    // --- Icon and window

    bool IsOpenToPlayer() const { return IsRunning() && IsInSegment(); }  // also when everything is won
    bool IsAllDone() const;
    bool HasPacks() const override { return IsInSegment() && CurRechargeConfig() && !IsAllDone(); }
    bool AsksForMoney() const override { return !Storage().curRechargeCanSpin; }
    bool ShowEntrance() const { return IsOnOffer(); }
    bool ShowRedPoint() const { return ShowEntrance() && Storage().curRechargeCanSpin; }
    bool TryOpenMain() const;
    bool CanShow() const;  // opens the window once a day, and every time while a spin is unlocked

    // --- The current wheel

    std::vector<const Slot*> RewardConfigs() const;
    const Spin* CurRechargeConfig() const;  // null if the sheets have no wheel for the player
    bool IsWon(const Slot& slot) const { return Storage().curGetRewardIndex.Contains(slot.Order); }
    std::vector<int> GetAvailableRewardList() const;  // the slot numbers that are left, ascending
    std::optional<Deal> FindDeal(int shopId) const override;

    // --- A spin

    // Draws the slot of the current spin and changes nothing. Returns null if none of its candidates is left.
    const Slot* GetCurRechargeRewardIndex() const;
    // Draws once for each unlocked spin: the device remembers the slot, also over a restart.
    const Slot* DrawUnlockedSpin() const;
    // Uses the unlocked spin up, moves on, and gives the slot. `shown` runs when its reward window has closed. Returns
    // false if no spin is unlocked or the slot cannot be won.
    bool CompleteSpin(const Slot& slot, Callback<> shown = {});

    void DebugReset();

private:
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;
    void OnScheduled() override;
    ResList Settle(StorageRechargeLottery& record) override;

    void InitConfig();
    bool TryNext();  // returns false when the lottery is finished
    ResList MarkWon(const Slot& slot);
    void CountSpin(int rechargeType);

    bool IsInSegment() const { return Storage().adGroup == 1; }
    std::vector<const Spin*> SpinsOfWheel() const;
    std::vector<const Slot*> SlotsLeft() const;
    const Config::RechargeLotteryGroup* FindGroup() const;  // null if the sheet has none for the player
    int WheelIn(const Config::RechargeLotteryGroup& group) const;
};

}
