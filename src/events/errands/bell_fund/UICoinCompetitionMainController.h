#pragma once
#include <string_view>

#include "events/kit/model/RewardTrack.h"
#include "events/kit/views/EventWindow.h"

namespace Game {

class CoinCompetitionModel;

// The bell in its tower, the prizes on its rope, and the way to the next one. The button claims that prize, or leads to
// the board. When the time is up the window stays and says goodbye.
class UICoinCompetitionMainController : public EventWindow<> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnTimeUp() override;

    CoinCompetitionModel& Fund() const;
    void OnButton();
    void Refresh();
    void ShowPrizes();
    void DressPrize(const RewardTrack::Step& prize, Node& row) const;
    void ShowWayTo(const RewardTrack::Step& prize);
    bool UncoverLastPrize();  // returns whether the player is about to see that
    void RaiseBell(float seconds);
    void EnlargeTower();
    void Say(std::string_view key);
};

}
