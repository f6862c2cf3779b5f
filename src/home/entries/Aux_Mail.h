#pragma once
#include <string>

#include "liveops/slots/Aux_ItemBase.h"
#include "platform/time/Timers.h"

namespace Game {

// The letter that shows while there is unread mail. If something comes with it, the postwoman calls the player once; a
// tap on her opens that very letter.
class Aux_Mail : public Aux_ItemBase {
public:
    void OnCreate() override;
    void UpdateUI() override;
    void OnButtonClick() override;

private:
    void CallForGift();

    TimerHandle nextRefresh, callEnds;
    std::string calledFor;  // the id of the letter for which she has had her time or a tap
};

}
