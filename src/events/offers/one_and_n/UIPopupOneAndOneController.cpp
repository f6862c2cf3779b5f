#include "events/offers/one_and_n/UIPopupOneAndOneController.h"

#include <utility>

#include "events/kit/packs/OfferButton.h"
#include "events/offers/one_and_n/OneAndNModel.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Text.h"

namespace Game {

namespace {

void ShowStep(Node& group, const OneAndOneReward& step, OfferButton::State state) {
    constexpr float paleWhenTaken = 0.4f, rockDegrees = 2.5f, rockSeconds = 0.9f;
    group.Child<RewardRow>("Rewards").Show(step.Rewards(), {.info = PrizeInfo::Source, .isForSale = true});
    Tween::Fade(group.Child("Rewards"), state == OfferButton::State::Taken ? paleWhenTaken : 1, 0);
    group.Child<OfferButton>("Buy").Show(state, step.IsPaid() ? int(step.ConsumeAmount) : OfferButton::Free);

    Node& figure = group.Child("Figure");
    Tween::KillOf(&figure);
    if (state != OfferButton::State::Open) return void(Tween::Rotate(figure, {}, rockSeconds));
    Tween::Rotate(figure, {0, 0, rockDegrees}, rockSeconds)
        .SetEase(Ease::InOutSine)
        .SetLoops(-1, LoopKind::BackAndForth);
}

}

void UIPopupOneAndOneController::PrivateAwake() {
    for (int index = 0; Node* group = FindObj(Format("Root/Gift{0}", index + 1)); ++index) {
        group->Child<OfferButton>("Buy").clicked = {this, [this, index] { GetLevelReward(index); }};
        levelGroups.push_back(group);
    }
}

void UIPopupOneAndOneController::OnOpen() {
    const OneAndNEdition& edition = Chain().Edition();
    edition.refresh.StopListening({this, &UIPopupOneAndOneController::PurchaseRefresh});
    edition.refresh.Listen({this, &UIPopupOneAndOneController::PurchaseRefresh});
    ShowSteps();
    if (Node* badge = FindObj("Root/TagGroup")) {
        const OneAndOneConfig* config = edition.sheets().GetConfig(Chain().GetGroupId());
        badge->SetActive(config && !config->Discount.empty());
        if (config) badge->Child<Text>("Text1").SetText(config->Discount);
    }
}

void UIPopupOneAndOneController::ShowSteps() {
    const OneAndNSheets::Steps& steps = Chain().GetRewards();
    for (size_t i = 0; i < levelGroups.size(); ++i) {
        levelGroups[i]->SetActive(i < steps.size());
        if (i < steps.size())
            ShowStep(*levelGroups[i].Get(), *steps[i], OfferButton::StateOfStep(int(i), Chain().GetCurIndex()));
    }
    shown = steps;
}

void UIPopupOneAndOneController::GetLevelReward(int index) {
    if (!isClose) Chain().GiftBagSendOneGetReward(index, shown[static_cast<size_t>(index)]);
}

void UIPopupOneAndOneController::PurchaseRefresh() {
    ShowSteps();
    if (!Chain().HasPacks()) AnimCloseWindow();
}

void UIPopupOneAndOneController::AnimCloseWindow(Callback<> closeCall, CloseMode mode) {
    isClose = true;
    OfferWindow::AnimCloseWindow(std::move(closeCall), mode);
}

OneAndNModel& UIPopupOneAndOneController::Chain() const {
    return Owner<OneAndNModel>();
}

}
