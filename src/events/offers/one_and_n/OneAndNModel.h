#pragma once
// A short chain of packs that the player takes strictly in order, so that a paid step unlocks the free ones behind it.
// The sheets say which steps there are. The four chains differ only in their OneAndNEdition.
#include "events/offers/kit/OfferModel.h"
#include "events/offers/kit/PackChain.h"
#include "events/offers/one_and_n/OneAndNEdition.h"
#include "sdk/storage/records/Offers.h"

namespace Game {

class OneAndNModel : public OfferModel<StorageOneAndOne, PackChain> {
public:
    const OneAndNEdition& Edition() const { return edition; }

    int GetGroupId() const { return Storage().groupId; }
    int GetCurIndex() const override { return Storage().index; }
    void SetCurIndex(int index) override { Storage().index = index; }
    const OneAndNSheets::Steps& GetRewards() const { return edition.sheets().GetRewards(GetGroupId()); }
    const ChainStep* StepAt(int index) const override;

    bool CanBuy() const { return IsOnOffer() && GetCurIndex() == 0; }
    bool CanGetCurGift() const;  // the current step is free and not the last one
    bool CanShowUI() const { return IsOnOffer() && CanGetCurGift(); }

    void GiftBagSendOneGetReward(int index, const ChainStep* shown = nullptr) { TakeStep(index, shown); }
    bool TryPopUp();  // opens the window once a day

protected:
    explicit OneAndNModel(const OneAndNEdition& edition);

private:
    void ClearForNewRun(StorageOneAndOne& record) override;
    void FollowSheets() override { NoteOwed(); }
    void OnScheduleChecked() override;
    ResList Settle(StorageOneAndOne& record) override { return SettleSteps(record.endTime); }
    void ChooseGroup(bool tookStepsLastRun);

    const Config::Table<ChainStep>& StepsOfAllGroups() const override { return edition.sheets().RewardList; }
    GiveOptions RefreshAfter(int index) override;
    Uncollected::Rewards& Owed() const override { return Storage().unCollectRewards; }
    void OnStepOrdered(const ChainStep& step) override;
    void OnStepPaid(const ChainStep& step) override;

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
