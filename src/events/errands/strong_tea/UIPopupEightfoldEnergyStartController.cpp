#include "events/errands/strong_tea/UIPopupEightfoldEnergyStartController.h"

#include "events/kit/guides/EventGuide.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/views/EventNotice.h"
#include "framework/SceneFsm.h"
#include "platform/scene/Node.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition EnergyTorrent6{4000};

void UIPopupEightfoldEnergyStartController::PrivateAwake() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ENERGY_FRENZYX8_POP);
    if (!FindObj("Root/ButtonNew")) return;
    Node* button = BindClick("Root/ButtonNew", [this] { OnNewButton(); });
    GuideSubSystem::Instance().RegisterTarget(EnergyTorrent6, button, {.topLayers = {button}});
}

void UIPopupEightfoldEnergyStartController::OnOpen() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!guide.isFinished(EnergyTorrent6)) guide.Trigger(EnergyTorrent6);
}

void UIPopupEightfoldEnergyStartController::OnNewButton() {
    TimedEvent* event = &Owner();
    auto leadToMultiplier = [closeAction = args.closeAction] {
        if (SceneFsm::Current() == StatusType::Game)
            WhenScreenIsFree([] {
                if (SceneFsm::Current() == StatusType::Game) EventGuides::Instance().EnergyTorrentLogic8();
            });
        else
            EventNotice::GoToBoard();
        closeAction();
    };
    AnimCloseWindow({event, leadToMultiplier});
}

}
