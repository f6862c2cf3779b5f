#include "events/errands/bell_fund/UICoinCompetitionStartController.h"

#include "events/errands/bell_fund/CoinCompetitionModel.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/views/EventIcon.h"

namespace Game {

void UICoinCompetitionStartController::OnOpen() {
    EventStart::OnOpen();
    if (!Owner().IsRunning()) Owner<CoinCompetitionModel>().Storage().isShowPreheat = true;
}

Callback<> UICoinCompetitionStartController::Starter() const {
    return [] {
        CoinCompetitionModel::Instance().StartActivity();
        std::string_view icon = EventIcon::KeyInSight("Dc_GameCoinCompetition", "Dc_HomeCoinCompetition");
        if (!IntroduceEntry(icon, CoinCompetitionStart)) CoinCompetitionModel::Instance().Open();
    };
}

void UICoinCompetitionStartController::ClickUIMask() {
    if (canClickMask) OnButton();
}

bool UICoinCompetitionStartController::OnBack() {
    OnButton();
    return true;
}

}
