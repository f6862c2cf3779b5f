#pragma once
#include "liveops/slots/Aux_ItemBase.h"
#include "platform/time/Timers.h"

namespace Game {

// The letter that shows while there is unread mail.
class Aux_Mail : public Aux_ItemBase {
public:
    void OnCreate() override;
    void UpdateUI() override;
    void OnButtonClick() override;

private:
    TimerHandle nextRefresh;
};

}
