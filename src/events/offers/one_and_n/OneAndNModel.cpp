#include "events/offers/one_and_n/OneAndNModel.h"

#include <iterator>
#include <string>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

OneAndNModel::OneAndNModel(const OneAndNEdition& edition)
    : OfferModel(edition.event, edition.terms, edition.record), edition(edition) {}

// --- A new run

void OneAndNModel::ClearForNewRun(StorageOneAndOne& record) {
    bool tookSteps = record.index > 0;
    StorageBase::Clear(record);
    ChooseGroup(tookSteps);
}

// The run arrives two levels early. The group is chosen only once the player can see the offer.
void OneAndNModel::OnScheduleChecked() {
    if (IsInitFromServer() && GetGroupId() == 0) ChooseGroup(/*tookStepsLastRun=*/false);
}

void OneAndNModel::ChooseGroup(bool tookStepsLastRun) {
    if (!IsUnlocked()) return;
    Storage().groupId = PackRows::GroupOf(edition.name, tookStepsLastRun, edition.normalGroup, edition.inEventGroup);
}

// --- The chain

const ChainStep* OneAndNModel::StepAt(int index) const {
    const OneAndNSheets::Steps& steps = GetRewards();
    return index >= 0 && index < std::ssize(steps) ? steps[static_cast<size_t>(index)] : nullptr;
}

bool OneAndNModel::CanGetCurGift() const {
    return HasPacks() && CurrentStep()->IsFree() && StepAt(GetCurIndex() + 1);
}

bool OneAndNModel::TryPopUp() {
    if (!IsOnOffer() || !PopUpDaily(edition.coolTimeKey, edition.window)) return false;
    GameBIManager::Instance().SendGameEvent(edition.analytics.pop);
    return true;
}

// --- Taking a step

void OneAndNModel::OnStepOrdered(const ChainStep& step) {
    GameBIManager::Instance().SendGameEvent(edition.analytics.purchase, std::to_string(step.Id),
                                            std::to_string(step.ConsumeAmount));
}

void OneAndNModel::OnStepPaid(const ChainStep& step) {
    GameBIManager::Instance().SendGameEvent(edition.analytics.success, std::to_string(step.Id));
}

GiveOptions OneAndNModel::RefreshAfter(int) {
    return {.landed = {this, [this] { edition.refresh.Raise(); }}};
}

}
