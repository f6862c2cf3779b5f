#pragma once
#include <optional>
#include <string_view>

#include "common/events/Event.h"
#include "events/offers/kit/OfferModel.h"
#include "events/offers/seasonal/ChristmasGiftConfigManager.h"
#include "sdk/storage/records/PackEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupChristmasGiftPack = "Activity/ChristmasGift/UIPopupChristmasGiftPack";
}

namespace Game {

inline constexpr Event<> CHRISTMAS_GIFT_PURCHASE_SUCCESS{"CHRISTMAS_GIFT_PURCHASE_SUCCESS"};

// The Winter Hamper: one pack that can be bought once in a run. The spend tier chooses its size when the run begins.
class ChristmasGiftModel : public OfferModel<StorageChristmasGift>, public OneActivity<ChristmasGiftModel> {
public:
    using Pack = Config::ChristmasGiftActivityConfig;

    ChristmasGiftModel();

    bool CanDownLoadRes() const override { return IsUnlocked(); }
    bool HasPacks() const override { return !Storage().isPurchase && GetRewardConfig() != nullptr; }
    bool CanShowUI() const;  // opens the window once a day

    static int GetLevel();                // the tier of the player's pay level now, or 0
    const Pack* GetRewardConfig() const;  // the player's pack, or null
    std::optional<Deal> FindDeal(int shopId) const override;

    void ClearStorage();  // for the debug options

private:
    void OnRunBegins(StorageChristmasGift& record) override { record.groupId = GetLevel(); }
    bool PurchaseSuccess(const Deal& deal) override;
};

}
