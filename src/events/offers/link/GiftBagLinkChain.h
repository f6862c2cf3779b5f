#pragma once
#include <string>
#include <string_view>

#include "common/events/Event.h"
#include "config/global/ShopTables.h"
#include "events/offers/kit/OfferModel.h"
#include "events/offers/kit/PackChain.h"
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

// A long chain of packs, which may repeat its tail. The spend tier chooses it once for each run. The one saved record
// holds the group and the step of every run.
class GiftBagLinkChain : public OfferModel<StorageGiftBagLink, PackChain> {
public:
    using Steps = GiftBagLinkUtils::Steps;

    const GiftBagLinkEdition& Edition() const { return edition; }

    int GetCurActiveId() const;  // the run's group; below 1 until it is chosen
    int GetCurIndex() const override;
    void SetCurIndex(int index) override;
    const Steps* GetGiftBagLinkResources() const;  // null without a chain
    const ChainStep* StepAt(int index) const override;

    bool ShowEntrance() const { return IsOnOffer(); }
    void GiftBagLinkGetReward(int index, const ChainStep* shown = nullptr) { TakeStep(index, shown); }

    void NameOldRun();  // older versions did not note in the record which run was the last

    void ClearStorage();  // for the debug options

protected:
    explicit GiftBagLinkChain(const GiftBagLinkEdition& edition);

private:
    void ClearForNewRun(StorageGiftBagLink&) override {}  // it knows the steps of each run
    void FollowSheets() override { NoteOwed(); }
    void OnScheduled() override { ChooseGroup(); }
    void OnScheduleChecked() override { ChooseGroup(); }
    const Config::Table<ChainStep>& StepsOfAllGroups() const override { return edition.sheets.packs; }
    ResList Settle(StorageGiftBagLink& record) override { return SettleSteps(record.endTime); }
    GiveOptions RefreshAfter(int index) override;
    Uncollected::Rewards& Owed() const override { return Storage().unCollectRewards; }

    void ChooseGroup();
    int ValueOfRun(StorageDictionary<std::string, int>& values) const;

    const GiftBagLinkEdition edition;
    mutable GiftBagLinkUtils builder;
};

}
