// Joins the four one-plus-N chains to the game.
#include "events/kit/model/EventPopUps.h"
#include "events/offers/kit/OfferSetup.h"
#include "events/offers/one_and_n/OneAndNModel.h"
#include "events/offers/one_and_n/UIPopupOneAndOneController.h"
#include "framework/DebugPanel.h"
#include "platform/data/JsonValue.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

// Skips the free steps before the next paid one.
TrialSale NextPaidStep(OneAndNModel& chain) {
    chain.UpdateActivityState();
    for (; const OneAndOneReward* step = chain.CurrentStep(); chain.SetCurIndex(chain.GetCurIndex() + 1))
        if (step->ConsumeType == OneAndOneReward::Paid) return {step->ConsumeAmount, step->Contents()};
    return {};
}

void AddChainOptions(Feature& feature, OneAndNModel& chain, const Callback<>& open) {
    const OneAndNEdition& edition = chain.Edition();
    feature.Option({edition.options.show, edition.name, edition.options.showLabel}, [open] {
        DebugPanel::Get().Hide();
        open();
    });
    feature.Option({edition.options.reset, edition.name, edition.options.resetLabel}, [&chain] {
        DebugPanel::Get().Hide();
        StorageBase::Clear(chain.Storage());
        chain.InitServerDataFinish();
        ForgetDailyPopUp(chain.Edition().coolTimeKey);
    });
    feature.Option(
        {edition.options.group, edition.name, "当前分组"},
        [&chain](int group) {
            if (chain.IsInitFromServer()) chain.Storage().groupId = group;
        },
        [&chain] { return chain.IsInitFromServer() ? chain.GetGroupId() : -1; });
    feature.Option(
        {edition.options.index, edition.name, "Steps taken"},
        [&chain](int index) {
            if (chain.IsInitFromServer()) chain.SetCurIndex(index);
        },
        [&chain] { return chain.IsInitFromServer() ? chain.GetCurIndex() : -1; });
}

void AddChain(Feature& feature, OneAndNModel& chain) {
    const OneAndNEdition& edition = chain.Edition();
    const Callback<> open{&chain, [&edition] { UIManager::Instance().OpenHomeWindow(edition.window); }};
    OfferSetup offer(feature, chain,
                     {.offer = {&chain, [&chain] { return NextPaidStep(chain); }},
                      .contents = {edition.sheetsPath, "RewardId", "Amount"}});
    offer.Window<UIPopupOneAndOneController>(edition.window);
    offer.PopUp(edition.popUp, {&chain, &OneAndNModel::TryPopUp});
    offer.Entry({.key = edition.entryKey, .view = std::string(edition.entryView), .open = open});
    AddChainOptions(feature, chain, open);
}

}

void AddOneAndN(Feature& feature) {
    AddChain(feature, OneAndOneModel::Instance());
    AddChain(feature, OneAndTwoModel::Instance());
    AddChain(feature, OneAndThreeModel::Instance());
    AddChain(feature, OneAndFourModel::Instance());
}

}
