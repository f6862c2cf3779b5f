#include "events/offers/link/GiftBagLinkChain.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"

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
    Storage().giftBagLinkIds.Set(StorageKey(), PackRows::PayLevel().*edition.groupColumn);
}

int GiftBagLinkChain::ValueOfRun(StorageDictionary<std::string, int>& values) const {
    const std::string run = RunOfRecord();  // the schedule may not list it any more
    if (run.empty()) return 0;
    const std::string key = RecordKey(run);
    if (!values.ContainsKey(key)) values.Add(key, 0);
    return values.Get(key);
}

void GiftBagLinkChain::NameOldRun() {
    StorageGiftBagLink& record = Storage();
    if (!record.activityId.Get().empty()) return;
    for (const auto& [run, index] : record.giftBagLinkiIndexs) record.activityId = run.substr(RecordKey({}).size());
}

int GiftBagLinkChain::GetCurActiveId() const {
    return ValueOfRun(Storage().giftBagLinkIds);
}

int GiftBagLinkChain::GetCurIndex() const {
    return ValueOfRun(Storage().giftBagLinkiIndexs);
}

void GiftBagLinkChain::SetCurIndex(int index) {
    const std::string run = RunOfRecord();
    if (!run.empty()) Storage().giftBagLinkiIndexs.Set(RecordKey(run), std::max(index, 0));
}

const GiftBagLinkChain::Steps* GiftBagLinkChain::GetGiftBagLinkResources() const {
    int group = GetCurActiveId();
    return group < 1 ? nullptr : builder.GetGiftBagLinkDataList(group, GetCurIndex());
}

const ChainStep* GiftBagLinkChain::StepAt(int index) const {
    const Steps* steps = GetGiftBagLinkResources();
    return steps && index >= 0 && index < std::ssize(*steps) ? (*steps)[static_cast<size_t>(index)] : nullptr;
}

void GiftBagLinkChain::ClearStorage() {
    StorageBase::Clear(Storage());
    ForgetDailyPopUp(edition.coolTimeKey);
    ChooseGroup();
}

GiveOptions GiftBagLinkChain::RefreshAfter(int index) {
    const int packId = StepAt(index)->Id;
    return {.collected = {this, [this, index, packId] { edition.purchaseRefresh.Post(index, packId); }}};
}

}
