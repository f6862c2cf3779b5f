#pragma once
// The small windows of Butterfly House that do more than close.
#include "events/kit/views/EventNotice.h"

namespace Game {

// Sells the first three packages of the sheet.
class UIPopupButterflyWorkShopController : public EventWindow<> {
    void OnOpen() override;
};

// Invites the player into the garden. Nothing opens it in play: the home icon's lesson does that job.
class UIPopupButterflyWorkShopStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
};

}
