#pragma once
#include "events/kit/views/EventStart.h"

namespace Game {

// Announces the fund. Once the preview is over, whoever closes the window has started.
class UICoinCompetitionStartController : public EventStart {
    void OnOpen() override;
    Callback<> Starter() const override;
    void OnCloseClicked() override { OnButton(); }
    void ClickUIMask() override;
    bool OnBack() override;
};

}
