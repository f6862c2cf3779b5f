#pragma once
#include "events/kit/views/EventWindow.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/time/Routine.h"

namespace Game {

class CrazeOrderModel;

struct WeddingArgs {
    CurrencyGroupManager::Expected expected = {};  // the last prize, which has just been paid
};

// The wedding table, which fills with each order that is served. What was served since the last look is laid on it one
// after another, and the window cannot be closed meanwhile.
class UICrazeOrderMainController : public EventWindow<WeddingArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    int64_t TimeLeft() const override;
    void OnTimeUp() override;

    CrazeOrderModel& Wedding() const;
    void FillCards();
    void ShowReached(float laid);
    void ShowState();
    Routine LayTable();

    RoutineHandle laying;
};

}
