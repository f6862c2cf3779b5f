#include "events/racing/rounds/views/UIPopupSpeedRaceStartController.h"

#include <string>

#include "events/kit/guides/WindowLessons.h"
#include "events/kit/ranks/RankButton.h"
#include "events/racing/rounds/SpeedRaceModel.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void UIPopupSpeedRaceStartController::OnOpen() {
    constexpr double beforeTutorial = 0.5;
    SpeedRaceModel& race = Owner<SpeedRaceModel>();
    Child("Root/ButtonRank").Require<RankButton>()->Init(race.LeaderBoard().Current());
    if (const SpeedRaceReward* next = race.NextRacing()) {
        Child<Text>("Root/RoundsTextCount").SetText(Utils::FormatNumber(race.NextRound()));
        Child<Text>("Root/Integral/Text").SetText(Utils::FormatNumber(next->Collect));
        Child<RewardRow>("Root/Rewards").Show(next->PrizeOf(0));
    }

    const SpeedRaceEdition::Tutorial& steps = race.Edition().tutorial;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* button = &Child("Root/Button");
    guide.RegisterTarget(steps.start, &Child("Root/Emblem"));
    guide.RegisterTarget(steps.itemResource, &Child("Root/Steps"));
    guide.RegisterTarget(steps.play, button, {.topLayers = {button}});
    TeachAfter(*this, beforeTutorial, [start = steps.start] { GuideSubSystem::Instance().Trigger(start); });
}

void UIPopupSpeedRaceStartController::OnButton() {
    SpeedRaceModel* race = &Owner<SpeedRaceModel>();
    AnimCloseWindow({race, [race] {
                         race->JoinRacing();
                         race->TryOpenMain();
                     }});
}

}
