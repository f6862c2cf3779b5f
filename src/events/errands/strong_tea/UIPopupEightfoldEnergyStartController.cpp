#include "events/errands/strong_tea/UIPopupEightfoldEnergyStartController.h"

#include "events/kit/guides/EventGuide.h"
#include "events/kit/guides/WindowLessons.h"
#include "events/kit/views/EventNotice.h"
#include "framework/SceneFsm.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

void UIPopupEightfoldEnergyStartController::PrivateAwake() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ENERGY_FRENZYX8_POP);
    if (!FindObj("Root/ButtonNew")) return;
    Node* button = BindClick("Root/ButtonNew", [this] { OnNewButton(); });
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::EnergyTorrent6, button, {.topLayers = {button}});
}

void UIPopupEightfoldEnergyStartController::OnOpen() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!guide.isFinished(GuideTriggerPosition::EnergyTorrent6)) guide.Trigger(GuideTriggerPosition::EnergyTorrent6);
}

void UIPopupEightfoldEnergyStartController::OnCloseWindow(bool /*destroy*/) {
    DropGuideStepAt({GuideTargetType::EnergyTorrent6});
}

void UIPopupEightfoldEnergyStartController::OnNewButton() {
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::EnergyTorrent6);
    TimedEvent* event = &Owner();
    auto leadToMultiplier = [event, closeAction = args.closeAction] {
        if (SceneFsm::Current() == StatusType::Game)
            After(event, 1, [] {
                // The lesson would take an item out of the player's hand. Its release looks for lessons by itself.
                const MergeBoard* board = MergeGuideLogic::BoardView();
                if (SceneFsm::Current() == StatusType::Game && board && !board->IsHolding())
                    EventGuides::Instance().EnergyTorrentLogic8();
            });
        else
            EventNotice::GoToBoard();
        closeAction();
    };
    AnimCloseWindow({event, leadToMultiplier});
}

}
