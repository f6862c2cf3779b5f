#pragma once
#include "events/kit/views/EventWindow.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/time/Routine.h"

namespace Game {

struct LimitOrderLineArgs {
    bool isCompleteAll = false;  // the prize has just been paid, and is shown when the window closes
    CurrencyGroupManager::Expected expected = {};
};

// The supper table, with a covered dish for each order of the chain. The covers of those served since the last look
// come off one by one, and the window cannot be closed meanwhile.
class UIPopupLimitOrderLineController : public EventWindow<LimitOrderLineArgs> {
public:
    void AnimCloseWindow(Callback<> closeCall = {}, CloseMode mode = CloseMode::Destroy) override;
    void ClickUIMask() override { AnimCloseWindow(); }
    bool OnBack() override;

private:
    void PrivateAwake() override;
    void OnOpen() override;
    int64_t TimeLeft() const override;
    void OnTimeUp() override;

    Node& Course(int index) const;
    void ShowState();
    Routine UncoverServed();

    ResList prizeToShow;
    bool isCanClose = true;
    RoutineHandle uncovering;
};

}
