#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

// Announces the event. Its button leads to the orders.
class UIPopupFrenzyCardController : public EventNotice {
    void OnButton() override;
};

}
