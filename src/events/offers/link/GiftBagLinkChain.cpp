#include "events/offers/link/GiftBagLinkChain.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "events/kit/model/EventPopUps.h"
#include "events/offers/kit/OfferRows.h"
#include "store/model/StoreModel.h"

namespace Game {

GiftBagLinkChain::GiftBagLinkChain(const GiftBagLinkEdition& edition)
    : OfferModel(edition.event,
                 {.product = edition.product,
                  .reason = Protocol::ITEM_CHANGE_REASON_PACKAGE_LINK_GET,
                  .mergeEvent = Protocol::MERGE_CHANGE_REASON_PACKAGE_LINK_GET},
                 edition.record),
      edition(edition),
      builder(edition.sheets) {}

// --- Where the player stands

void GiftBagLinkChain::ChooseGroup() {
    if (ActivityId.empty() || !IsUnlocked() || GetCurActiveId() >= 1) return;
    Storage().giftBagLinkIds.Set(StorageKey(), OfferRows::PayLevel().*edition.groupColumn);
}

int GiftBagLinkChain::ValueOfRun(StorageDictionary<std::string, int>& values) const {
    if (ActivityId.empty()) return 0;
    const std::string key = StorageKey();
    if (!values.ContainsKey(key)) values.Add(key, 0);
    return values.Get(key);
}

int GiftBagLinkChain::GetCurActiveId() const {
    return ValueOfRun(Storage().giftBagLinkIds);
}

int GiftBagLinkChain::GetCurIndex() const {
    return ValueOfRun(Storage().giftBagLinkiIndexs);
}

void GiftBagLinkChain::SetCurIndex(int index) {
    if (!ActivityId.empty()) Storage().giftBagLinkiIndexs.Set(StorageKey(), std::max(index, 0));
}

const GiftBagLinkChain::Steps* GiftBagLinkChain::GetGiftBagLinkResources() const {
    int group = GetCurActiveId();
    return group < 1 ? nullptr : builder.GetGiftBagLinkDataList(group, GetCurIndex());
}

const Config::GiftBagLinkResource* GiftBagLinkChain::StepAt(int index) const {
    const Steps* steps = GetGiftBagLinkResources();
    return steps && index >= 0 && index < std::ssize(*steps) ? (*steps)[static_cast<size_t>(index)] : nullptr;
}

void GiftBagLinkChain::ClearStorage() {
    StorageBase::Clear(Storage());
    ForgetDailyPopUp(edition.coolTimeKey);
    ChooseGroup();
}

// --- Taking a step

void GiftBagLinkChain::GiftBagLinkGetReward(int index) {
    if (!IsOnOffer() || index != GetCurIndex()) return;
    const Config::GiftBagLinkResource& pack = *StepAt(index);
    if (pack.IsPaid())
        StoreModel::Instance().Purchase(pack.ConsumeAmount);
    else if (pack.IsFree())
        GrantStep(index);
}

// Looks from the current step on.
std::optional<int> GiftBagLinkChain::FindPaidStep(int shopId) const {
    for (int index = GetCurIndex(); const Config::GiftBagLinkResource* pack = StepAt(index); ++index)
        if (pack->IsSoldAs(shopId)) return index;
    return {};
}

std::optional<ResList> GiftBagLinkChain::FindPack(int shopId) const {
    if (std::optional<int> index = FindPaidStep(shopId)) return StepAt(*index)->Rewards();
    for (const Config::GiftBagLinkResource& pack : edition.sheets.packs)
        if (pack.IsSoldAs(shopId)) return pack.Rewards();
    return {};
}

bool GiftBagLinkChain::PurchaseSuccess(const Config::TableShop& row) {
    std::optional<int> index = FindPaidStep(row.id);
    if (index) GrantStep(*index);
    return index.has_value();
}

void GiftBagLinkChain::GrantStep(int index) {
    const Config::GiftBagLinkResource& pack = *StepAt(index);
    int packId = pack.Id;
    AddCurIndex();
    Give(pack.Rewards(), {.data1 = std::to_string(packId),
                          .collected = {this, [this, index, packId] { edition.purchaseRefresh.Post(index, packId); }}});
}

}
