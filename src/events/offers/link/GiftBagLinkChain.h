#pragma once
#include <optional>
#include <string_view>

#include "common/events/Event.h"
#include "config/global/ShopTables.h"
#include "events/offers/kit/OfferModel.h"
#include "events/offers/link/GiftBagLinkUtils.h"
#include "sdk/storage/records/PackEvents.h"

namespace Game {

class UIGiftBagLinkItem;

// What tells one pack chain from the other.
struct GiftBagLinkEdition {
    EventInfo event;
    eProductType product;
    Sdk::Record<StorageGiftBagLink> StorageHome::*record;
    Field<int> Config::TablePayLevelConfig::*groupColumn;
    Config::GiftBagLinkSheets sheets;
    std::string_view window, coolTimeKey;

    Event<UIGiftBagLinkItem*> getReward;                   // the player has tapped this card
    Event<int /*index*/, int /*packId*/> purchaseRefresh;  // the player has collected the rewards of this step
    Event<> openRefresh;                                   // the window has closed after the last step
};

// The rules of a chain of packs, free or paid, that are taken strictly in order. The spend tier chooses the chain once
// for each run. The one saved record holds the group and the step of every run.
class GiftBagLinkChain : public OfferModel<StorageGiftBagLink> {
public:
    using Steps = GiftBagLinkUtils::Steps;

    const GiftBagLinkEdition& Edition() const { return edition; }

    int GetCurActiveId() const;  // the run's group; below 1 until it is chosen
    int GetCurIndex() const;
    void SetCurIndex(int index);
    void AddCurIndex() { SetCurIndex(GetCurIndex() + 1); }
    const Steps* GetGiftBagLinkResources() const;                // null without a chain
    const Config::GiftBagLinkResource* StepAt(int index) const;  // null outside the chain

    bool HasPacks() const override { return StepAt(GetCurIndex()) != nullptr; }
    bool ShowEntrance() const { return IsOnOffer(); }

    // Grants a free step, or starts the purchase of a paid one. Only the current step can be taken.
    void GiftBagLinkGetReward(int index);
    std::optional<ResList> FindPack(int shopId) const override;

    void ClearStorage();  // for the debug options

protected:
    explicit GiftBagLinkChain(const GiftBagLinkEdition& edition);

private:
    void OnScheduled() override { ChooseGroup(); }
    void OnScheduleChecked() override { ChooseGroup(); }
    bool PurchaseSuccess(const Config::TableShop& row) override;

    void ChooseGroup();
    int ValueOfRun(StorageDictionary<std::string, int>& values) const;
    std::optional<int> FindPaidStep(int shopId) const;
    void GrantStep(int index);

    const GiftBagLinkEdition edition;
    mutable GiftBagLinkUtils builder;
};

}
