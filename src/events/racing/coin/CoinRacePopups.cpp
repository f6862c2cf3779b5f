#include "events/racing/coin/CoinRacePopups.h"

#include <vector>

#include "events/kit/guides/WindowLessons.h"
#include "events/kit/ranks/RankButton.h"
#include "events/racing/coin/CoinRaceRacingConfigManager.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "events/racing/rounds/views/SpeedRaceOpenBox.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

void ShowDashRank(const Component& window) {
    window.GetNode()
        .Child("Root/ButtonRank")
        .Require<RankButton>()
        ->Init(CoinRaceRacingModel::Instance().LeaderBoard().Current());
}

}

void UIPopupCoinRaceRacingStartController::OnOpen() {
    constexpr double beforeTutorial = 0.5;
    CoinRaceRacingModel& dash = CoinRaceRacingModel::Instance();
    ShowDashRank(*this);
    if (const CoinRaceRacingModel::Row* next = dash.GetNextConfig())
        Child<RewardRow>("Root/Rewards").Show(next->PrizeOf(0));
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* button = &Child("Root/Button");
    guide.RegisterTarget(CoinRaceRacingStart, &Child("Root/Emblem"));
    guide.RegisterTarget(CoinRaceRacingItemResource, &Child("Root/Steps"));
    guide.RegisterTarget(CoinRaceRacingPlay, button, {.topLayers = {button}});
    TeachAfter(*this, beforeTutorial, [] { GuideSubSystem::Instance().Trigger(CoinRaceRacingStart); });
}

void UIPopupCoinRaceRacingStartController::OnButton() {
    AnimCloseWindow([] {
        CoinRaceRacingModel::Instance().JoinOrInitRacing();
        CoinRaceRacingModel::Instance().TryOpenMain();
    });
}

void UIPopupCoinRaceRacingEndController::OnOpen() {
    ShowDashRank(*this);
    std::vector<int> looks;
    for (const auto& [race, place] : CoinRaceRacingModel::Instance().Storage().rewardList) looks.push_back(place);
    ShowRosettes(*this, looks);
}

}
