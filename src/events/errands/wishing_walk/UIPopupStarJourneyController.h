#pragma once
#include "events/kit/views/EventWindow.h"
#include "platform/time/Timers.h"

namespace Game {

class StarJourneyModel;

struct StarJourneyEnd {
    ResList paid;  // when the walk is over: what lay behind the last gates. It is the player's already.
};

// The path from star to star, and the gate at its end. On the board the player collects the prize behind it, and has
// orders with stars served at once.
class UIPopupStarJourneyController : public EventWindow<StarJourneyEnd> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnTimeUp() override;
    void OnCloseClicked() override { Leave(); }
    bool OnBack() override;

    StarJourneyModel& Walk() const;
    bool IsFarewell() const { return !args.paid.empty(); }
    bool CanCollect() const;
    bool IsWayDone() const;
    void Refresh();
    void Collect();
    void GoToBoard();
    void Leave(Callback<> then = {});
    void OpenShop();
    void SetShopOpen(bool isOpen);
    void TryRefreshShop();

    TimerHandle showingShop;
};

// A star flies up and opens. Nothing in play shows it yet.
class UIPopupStarJourneyAwardController : public EventWindow<> {
    void OnOpen() override;
};

}
