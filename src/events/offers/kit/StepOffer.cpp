#include "events/offers/kit/StepOffer.h"

#include <algorithm>
#include <iterator>

#include "sdk/api/APIManager.h"

namespace Game {

Deal StepOffer::DealAt(int index, const ChainStep* shown) const {
    Deal deal = (shown ? shown : StepAt(index))->AsDeal();
    deal.gifts = FreeRewards(index + 1);
    return deal;
}

std::optional<int> StepOffer::FindPaidStep(int shopId, int pack) const {
    for (int index = GetCurIndex(); const ChainStep* step = StepAt(index); ++index)
        if (step->IsSoldAs(shopId) && (pack == 0 || pack == step->Id)) return index;
    return {};
}

void StepOffer::MoveOn(int steps) {
    SetCurIndex(GetCurIndex() + steps);
    NoteOwed();
}

// --- The free steps behind a paid one

int StepOffer::CountFree(int from) const {
    constexpr int most = 7;  // a tail may repeat for ever
    int count = 0;
    while (count < most && StepAt(from + count) && StepAt(from + count)->IsFree()) ++count;
    return count;
}

ResList StepOffer::FreeRewards(int from) const {
    ResList rewards;
    for (int i = 0; i < CountFree(from); ++i)
        std::ranges::copy(StepAt(from + i)->Rewards(), std::back_inserter(rewards));
    return rewards;
}

int StepOffer::StepsPaidFor() const {
    int before = GetCurIndex() - 1;
    while (StepAt(before) && StepAt(before)->IsFree()) --before;
    return StepAt(before) && StepAt(before)->IsPaid() ? CountFree(GetCurIndex()) : 0;
}

// New sheets may have no steps for the player. What is owed then stays as it is.
void StepOffer::NoteOwed() const {
    if (!StepAt(0)) return;
    Owed().Clear();
    if (StepsPaidFor() > 0) Uncollected::Add(Owed(), FreeRewards(GetCurIndex()));
}

ResList StepOffer::TakeOwed() {
    ResList owed = Uncollected::TakeAll(Owed());
    if (!owed.empty()) SetCurIndex(GetCurIndex() + StepsPaidFor());
    return owed;
}

ResList StepOffer::SettleSteps(Saved<int64_t>& endOfRun) {
    if (endOfRun == 0) {
        NoteOwed();
        endOfRun = APIManager::Now();
    }
    return TakeOwed();
}

}
