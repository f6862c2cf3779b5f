// Joins the four one-plus-N chains to the game.
#include <string>

#include "events/offers/kit/OfferSetup.h"
#include "events/offers/one_and_n/OneAndNModel.h"
#include "events/offers/one_and_n/UIPopupOneAndOneController.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

void AddChain(Feature& feature, OneAndNModel& chain) {
    const OneAndNEdition& edition = chain.Edition();
    const Callback<> open{&chain, [&edition] { UIManager::Instance().OpenHomeWindow(edition.window); }};
    OfferSetup offer(feature, chain,
                     {.offer = {&chain, [&chain] { return chain.SkipToPaidStep(); }},
                      .contents = {edition.sheetsPath, "RewardId", "Amount"}},
                     {.claim = {&chain, [&chain] { chain.TakeFreeSteps(); }}});
    offer.Window<UIPopupOneAndOneController>(edition.window);
    offer.PopUp(edition.popUp, {&chain, &OneAndNModel::TryPopUp});
    offer.Entry(
        {.key = edition.entryKey, .place = EntryPlace::RightBar, .view = std::string(edition.entryView), .open = open});
}

}

void AddOneAndN(Feature& feature) {
    AddChain(feature, OneAndOneModel::Instance());
    AddChain(feature, OneAndTwoModel::Instance());
    AddChain(feature, OneAndThreeModel::Instance());
    AddChain(feature, OneAndFourModel::Instance());
}

}
