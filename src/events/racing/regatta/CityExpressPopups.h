#pragma once
#include <string>
#include <vector>

#include "events/kit/views/EventNotice.h"
#include "events/kit/views/PrizeBox.h"

namespace Game {

// Offers the next race. The robots set off as soon as it shows, whatever the player answers.
class UIPopupCityExpressStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
};

struct CityExpressRewardArgs {
    int rank = 1;
    ResList paid = {};  // by the end of the run
};

// Announces the player's place and leads on to the chest, which it pays unless that is done.
class UICityExpressRewardController : public EventWindow<CityExpressRewardArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override { Collect(); }
    bool OnBack() override;
    void ClickUIMask() override {}
    bool ClosesWithRun() const override { return args.paid.empty(); }  // and comes back with what the end has paid
    void Collect();
};

// The chest of a place.
class UICityExpressOpenBoxController : public PrizeBox {
    void OnOpen() override;
};

struct CityExpressEndArgs {
    std::vector<int> ranks;  // in all races that the player has finished
    std::string week;        // the run
};

// Says goodbye after the last race, or after the run.
class UIPopupCityExpressEndController : public EventWindow<CityExpressEndArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;
};

}
