#include "events/racing/energy/UIPopupEnergyRaceStartController.h"

#include "events/kit/guides/WindowLessons.h"
#include "events/racing/energy/EnergyRaceConfigManager.h"
#include "events/racing/energy/EnergyRaceModel.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition EnergyRaceStart{3101};
constexpr GuideTargetType EnergyRacePlay{3102};

void UIPopupEnergyRaceStartController::OnOpen() {
    constexpr double beforeTutorial = 0.5;
    EnergyRaceModel& climb = EnergyRaceModel::Instance();
    if (const auto& ladder = climb.CurrentGroupEnergyRaceRewards(); !ladder.empty())
        Child<RewardRow>("Root/Rewards").Show(ladder.back()->PrizeAt(0));
    Node* button = &Child("Root/Button");
    GuideSubSystem::Instance().RegisterTarget(EnergyRacePlay, button, {.topLayers = {button}});
    TeachAfter(*this, beforeTutorial, [] { GuideSubSystem::Instance().Trigger(EnergyRaceStart); });
}

void UIPopupEnergyRaceStartController::OnButton() {
    AnimCloseWindow([] {
        EnergyRaceModel::Instance().JoinOrInitRacing();
        EnergyRaceModel::Instance().TryOpenMain();
    });
}

}
