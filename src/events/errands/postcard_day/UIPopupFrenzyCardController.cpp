#include "events/errands/postcard_day/UIPopupFrenzyCardController.h"

#include "events/kit/guides/EventGuide.h"
#include "framework/SceneFsm.h"

namespace Game {

void UIPopupFrenzyCardController::OnButton() {
    AnimCloseWindow([] {
        if (SceneFsm::Current() == StatusType::Game)
            EventGuides::Instance().CheckFrenzyCardTask();
        else
            GoToBoard();
    });
}

}
