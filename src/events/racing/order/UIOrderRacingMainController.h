#pragma once
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "events/racing/order/OrderRacingFish.h"
#include "events/racing/order/OrderRacingLevelItem.h"
#include "platform/time/Routine.h"

namespace Game {

struct OrderRaceResult;

// The pond. When it finds a stage over, it shows who hops on and who falls in, and the next stage begins. When the
// round is over, it also takes the result from the model and tells it; the player cannot leave meanwhile.
class UIOrderRacingMainController : public EventWindow<> {
public:
    using EventWindow::IsBusy;

private:
    // The end of a stage, which no longer needs the save.
    struct Hop {
        int stage = 0;
        bool isPassed = false;
        bool isFollowed = false;   // by the next hop at once
        std::vector<int> arrived;  // seats of robots
    };

    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;

    void LayStones(int stages);
    void OnScoreUpdate();
    void ShowRound();
    Routine PlayHop(Hop hop);
    void HopOn(const Racer& racer, const Hop& hop, float delay);
    void FeedFish(OrderRacingLevelItem& level);
    static Routine PlayEnd(Ref<UIOrderRacingMainController> window, OrderRaceResult result, double delay);

    Racers racers;                                  // of this round; the save forgets the robots when the round is paid
    std::vector<Ref<OrderRacingLevelItem>> levels;  // the goal is the last one
    std::vector<Ref<OrderRacingFish>> fish;
};

}
