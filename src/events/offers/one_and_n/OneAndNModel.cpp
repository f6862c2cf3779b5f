#include "events/offers/one_and_n/OneAndNModel.h"

#include <string>

#include "events/core/schedule/ActivityManager.h"
#include "events/kit/model/EventPopUps.h"
#include "events/offers/kit/OfferRows.h"
#include "platform/core/Log.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"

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

// During a race, a player who took part last time gets the larger packs.
void OneAndNModel::ChooseGroup(bool tookStepsLastRun) {
    if (!IsUnlocked()) return;
    bool isRaised = tookStepsLastRun && ActivityManager::Instance().IsOpenedRacingActivity();
    if (isRaised) Log::Info("------------有竞速活动--------{0}提档", edition.name);
    Storage().groupId = int(OfferRows::PayLevel().*(isRaised ? edition.inEventGroup : edition.normalGroup));
}

// --- The chain

const OneAndOneReward* OneAndNModel::CurrentStep() const {
    const OneAndNSheets::Steps& steps = GetRewards();
    auto index = static_cast<size_t>(GetCurIndex());
    return index < steps.size() ? steps[index] : nullptr;
}

bool OneAndNModel::CanGetCurGift() const {
    const OneAndOneReward* step = CurrentStep();
    return step && step->ConsumeType == OneAndOneReward::Free && GetCurIndex() + 1 < std::ssize(GetRewards());
}

bool OneAndNModel::TryPopUp() {
    if (!IsOnOffer() || !PopUpDaily(edition.coolTimeKey, edition.window)) return false;
    GameBIManager::Instance().SendGameEvent(edition.analytics.pop);
    return true;
}

// --- Taking a step

void OneAndNModel::GiftBagSendOneGetReward(int index) {
    if (!IsOnOffer() || index != GetCurIndex()) return;
    const OneAndOneReward& step = *CurrentStep();
    if (step.ConsumeType == OneAndOneReward::Free) return GiveStep(step);
    if (step.ConsumeType != OneAndOneReward::Paid) return;
    GameBIManager::Instance().SendGameEvent(edition.analytics.purchase, std::to_string(step.Id),
                                            std::to_string(step.ConsumeAmount));
    StoreModel::Instance().Purchase(step.ConsumeAmount);
}

std::optional<ResList> OneAndNModel::FindPack(int shopId) const {
    if (const OneAndOneReward* step = FindStepAhead(shopId)) return step->Contents();
    for (const OneAndOneReward& step : edition.sheets().RewardList)
        if (step.IsSoldAs(shopId)) return step.Contents();
    return std::nullopt;
}

bool OneAndNModel::PurchaseSuccess(const Config::TableShop& row) {
    const OneAndOneReward* step = FindStepAhead(row.id);
    if (!step) return false;
    GameBIManager::Instance().SendGameEvent(edition.analytics.success, std::to_string(step->Id));
    GiveStep(*step);
    return true;
}

const OneAndOneReward* OneAndNModel::FindStepAhead(int shopId) const {
    const OneAndNSheets::Steps& steps = GetRewards();
    for (auto i = static_cast<size_t>(GetCurIndex()); i < steps.size(); ++i)
        if (steps[i]->IsSoldAs(shopId)) return steps[i];
    return nullptr;
}

void OneAndNModel::GiveStep(const OneAndOneReward& step) {
    AddCurIndex();
    Give(step.Contents(), {.data1 = std::to_string(step.Id), .landed = {this, [this] { edition.refresh.Raise(); }}});
}

}
