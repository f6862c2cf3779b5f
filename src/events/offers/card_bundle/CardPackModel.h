#pragma once
#include <optional>
#include <string_view>

#include "common/events/Event.h"
#include "events/offers/card_bundle/CardPackConfigManager.h"
#include "events/offers/kit/OfferModel.h"
#include "sdk/storage/records/PackEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupCardPack = "Activity/CardPack/UIPopupCardPack";
}

namespace Game {

inline constexpr Event<> CARD_PACK_PURCHASE_REFRESH{"CARD_PACK_PURCHASE_REFRESH"};

// A Bundle of Cards: one pack, sold once to each player in all runs together. The group is chosen once, too.
class CardPackModel : public OfferModel<StorageCardPack>, public OneActivity<CardPackModel> {
public:
    CardPackModel();

    int GetGroupId() const;
    const Config::CardPackConfig* Pack() const {
        return Config::CardPackConfigManager::Instance().GetPackConfig(GetGroupId());
    }
    bool HasPacks() const override;
    bool CanShowUI() const;  // opens the window once a day
    std::optional<Deal> FindDeal(int shopId) const override;
    void DebugReset();

private:
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;
    void GiveAndClose(const ResList& goods) const;
};

}
