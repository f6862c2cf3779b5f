#include "events/score/frenzy/UIPopupFrenzyCardController.h"

#include "framework/SceneFsm.h"
#include "game/merge/guide/MergeGuideLogic.h"

namespace Game {

void UIPopupFrenzyCardController::OnButton() {
    AnimCloseWindow([] {
        if (SceneFsm::Current() == StatusType::Game)
            MergeGuideLogic::Instance().CheckFrenzyCardTask();
        else
            GoToBoard();
    });
}

}
