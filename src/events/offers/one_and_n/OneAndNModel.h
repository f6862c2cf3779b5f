#pragma once
// A short chain of packs that the player takes strictly in order, so that a paid step unlocks the free ones behind it.
// The sheets say which steps there are. The four chains differ only in their OneAndNEdition.
#include <optional>

#include "events/offers/kit/OfferModel.h"
#include "events/offers/one_and_n/OneAndNEdition.h"
#include "sdk/storage/records/OfferEvents.h"

namespace Game {

class OneAndNModel : public OfferModel<StorageOneAndOne> {
public:
    const OneAndNEdition& Edition() const { return edition; }

    // --- The chain

    int GetGroupId() const { return Storage().groupId; }
    int GetCurIndex() const { return Storage().index; }  // how many steps have been taken
    void SetCurIndex(int index) { Storage().index = index; }
    const OneAndNSheets::Steps& GetRewards() const { return edition.sheets().GetRewards(GetGroupId()); }
    const OneAndOneReward* CurrentStep() const;  // null when the chain is used up
    bool HasPacks() const override { return CurrentStep() != nullptr; }

    bool CanBuy() const { return IsOnOffer() && GetCurIndex() == 0; }
    bool CanGetCurGift() const;  // the current step is free and not the last one
    bool CanShowUI() const { return IsOnOffer() && CanGetCurGift(); }

    // --- Taking a step

    // Gives a free step, or starts the purchase of a paid one. Only the current step can be taken.
    void GiftBagSendOneGetReward(int index);
    std::optional<ResList> FindPack(int shopId) const override;
    bool PurchaseSuccess(const Config::TableShop& row) override;

    bool TryPopUp();  // opens the window once a day

protected:
    explicit OneAndNModel(const OneAndNEdition& edition);

private:
    void ClearForNewRun(StorageOneAndOne& record) override;
    void OnScheduleChecked() override;
    void ChooseGroup(bool tookStepsLastRun);
    const OneAndOneReward* FindStepAhead(int shopId) const;  // among those that have not been taken
    void AddCurIndex() { ++Storage().index; }
    void GiveStep(const OneAndOneReward& step);

    const OneAndNEdition edition;
};

struct OneAndOneModel : OneAndNModel, OneActivity<OneAndOneModel> {
    OneAndOneModel();
};
struct OneAndTwoModel : OneAndNModel, OneActivity<OneAndTwoModel> {
    OneAndTwoModel();
};
struct OneAndThreeModel : OneAndNModel, OneActivity<OneAndThreeModel> {
    OneAndThreeModel();
};
struct OneAndFourModel : OneAndNModel, OneActivity<OneAndFourModel> {
    OneAndFourModel();
};

}
