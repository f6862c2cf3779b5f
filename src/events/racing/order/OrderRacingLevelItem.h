#pragma once
#include <vector>

#include "events/racing/order/OrderRacingHeadItem.h"
#include "platform/core/Math.h"
#include "platform/data/OrderedMap.h"

namespace Game {

// One stone of the pond, with the racers who sit on it, the time that is left to leave it, and three places where
// racers fall into the water.
class OrderRacingLevelItem : public Component {
public:
    void OnCreate() override;

    void InitRobots(const Racers& racers);                         // seats those who have reached this stone
    OrderRacingHeadItem& Seat(const Racer& racer, bool isShown);   // adds one more
    OrderRacingHeadItem* GetPlayerItem(const Racer& racer) const;  // null for one who is not drawn
    void ShowTime();                                               // keeps it up to date
    void Show(bool isShown, bool hasTime);
    void ShowMine(bool isShown) { mine->Show(isShown); }

    void DoMyFall() { Fall(*mine, 0); }
    int DoRobotsFall(const std::vector<int>& arrived);  // those in other seats; returns how many they are
    void DoHideAnim();
    Node& NextFallPoint();

private:
    void UpdateTime();
    void Fall(OrderRacingHeadItem& head, float delay);

    Ref<OrderRacingHeadItem> mine;
    OrderedMap<int, Ref<OrderRacingHeadItem>> robots;  // by seat
    int lastFallPoint = 0;
};

}
