#pragma once
// The chest of a paid place. The first press opens it, the second lets the prize fly and closes the main window too.
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/CurrencyGroupManager.h"

namespace Game {

struct SpeedRaceBoxArgs {
    ResList rewards;
    int place = 1;
    Grant grant = Grant::AlreadyDone;
    Callback<> animEndCall = {};                                // runs when the prize has landed
    Callback<> firstClickCall = {};                             // runs when the chest is open
    std::vector<CurrencyGroupManager::Expected> expected = {};  // keeps the prize off the bar until it flies
};

class SpeedRaceOpenBox : public EventWindow<SpeedRaceBoxArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void ClickUIMask() override {}
    bool OnBack() override;
    void OnPress();
    void OpenBox();
    void Collect();

    bool ClickEnable = false, _isFristClick = true;
};

// Fills what the chest's window and the winner's window share: the head, the place's text and its one of three chests.
void ShowSpeedRacePlace(const Component& window, int place, std::string_view chests);

}
