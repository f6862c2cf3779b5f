#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

// Announces the album. Its first pack waits on the board.
class UIPopupCardStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
};

}
