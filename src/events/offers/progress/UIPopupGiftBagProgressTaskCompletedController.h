#pragma once
// A passing notice that a task of the Growing Gift is finished. Tasks that finish meanwhile are told one after another,
// and then it closes by itself.
#include <deque>

#include "events/offers/progress/GiftBagProgressConfigManager.h"
#include "ui/windows/Window.h"

namespace Game {

struct FinishedGrowingTask {
    const Config::GiftBagProgressTaskConfig* task = nullptr;
    int oldValue = 0, newValue = 0;  // the bar fills from one to the other
};

class UIPopupGiftBagProgressTaskCompletedController : public Window<FinishedGrowingTask> {
public:
    void OnHide() override;

private:
    void OnOpen() override;
    Routine TellAll();

    std::deque<FinishedGrowingTask> untold;
    RoutineHandle telling;
};

}
