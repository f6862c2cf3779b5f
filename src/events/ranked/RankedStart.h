#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

// Announces a ranked event. However it is closed, it leads on to the main window.
class RankedStart : public EventNotice {
    void OnButton() override;
    void OnCloseClicked() override { EventNotice::OnButton(); }
};

}
