#include "events/racing/coin/CoinRacePopups.h"

#include "events/kit/guides/WindowLessons.h"
#include "events/kit/ranks/RankButton.h"
#include "events/kit/views/PrizeBox.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "ui/guide/GuideSubSystem.h"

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
    CoinRaceRacingModel::Instance().RecordOpenJoinRacing();
    ShowDashRank(*this);
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* button = &Child("Root/Button");
    guide.RegisterTarget(GuideTargetType::CoinRaceRacingStart, &Child("Root/Host"));
    guide.RegisterTarget(GuideTargetType::CoinRaceRacingItemResource, &Child("Root/Steps"));
    guide.RegisterTarget(GuideTargetType::CoinRaceRacingPlay, button, {.topLayers = {button}});
    After(this, beforeTutorial, [] { GuideSubSystem::Instance().Trigger(GuideTriggerPosition::CoinRaceRacingStart); });
}

void UIPopupCoinRaceRacingStartController::OnButton() {
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::CoinRaceRacingPlay);
    AnimCloseWindow([] {
        CoinRaceRacingModel::Instance().JoinOrInitRacing();
        CoinRaceRacingModel::Instance().TryOpenMain();
    });
}

void UIPopupCoinRaceRacingStartController::OnCloseWindow(bool /*destroy*/) {
    DropGuideStepAt({GuideTargetType::CoinRaceRacingStart, GuideTargetType::CoinRaceRacingItemResource,
                     GuideTargetType::CoinRaceRacingPlay});
}

void UIPopupCoinRaceRacingEndController::OnOpen() {
    constexpr int mostInRow = 6;
    ShowDashRank(*this);
    const auto& places = CoinRaceRacingModel::Instance().Storage().rewardList;
    Node &firstRow = Child("Root/RewardGroup/1-6"), &secondRow = Child("Root/RewardGroup/7-12");
    const Node* rosette = firstRow.Find("RewardNode");
    int shown = 0;
    for (int race = 1; rosette && race <= static_cast<int>(places.Count()); ++race) {
        if (!places.ContainsKey(race)) continue;
        Node* copy = Node::Copy(*rosette, shown++ < mostInRow ? &firstRow : &secondRow);
        copy->SetActive(true);
        ShowLook(*copy, places.Get(race));
    }
    secondRow.SetActive(shown > mostInRow);
}

}
