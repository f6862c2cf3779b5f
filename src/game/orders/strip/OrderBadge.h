#pragma once
// Events show on each order card what that order would bring them. Most need only a picture and a number:
//
//   AddOrderBadge<DayLoopBadge>(OrderBadgeKind::DayLoop);
//   class DayLoopBadge : public OrderValueBadge {
//       bool IsOpen() const override { return DayLoopModel::Instance().CanAddScore(); }
//       ResData ValueOf(const StorageOrderItem& order) const override { return {UserData::DayLoop, Score(order)}; }
//   };
//
// A new event needs no place in OrderBadgeKind: its badge comes after the others, under the first number of the event's
// own lines in events.tsv, `constexpr OrderBadgeKind OrderDrops{9600};`.
//
// An event that changes the card itself derives from OrderBadge, brings its own view and uses Card().
#include "game/economy/ResData.h"
#include "game/orders/model/OrderViews.h"

namespace Game {

class BaseOrderArea;

// The card sets its badges up for each order it shows and refreshes them every second.
class OrderBadge : public Component {
public:
    virtual void Init(const StorageOrderItem& order) = 0;
    virtual void Refresh(const StorageOrderItem& order) = 0;  // must not allocate while nothing changed
    virtual Node& FlightStart() { return GetNode(); }

protected:
    BaseOrderArea& Card() const;
    void InitAgain();  // for listeners of events that change what an order brings
};

// A picture and a number beside the customer. It shows while its event is open and the order brings something.
class OrderValueBadge : public OrderBadge {
public:
    static constexpr std::string_view View = "Merge/OrderBadge";

    int Value() const { return shown.count; }
    void Init(const StorageOrderItem& order) override;
    void Refresh(const StorageOrderItem& order) override;
    Node& FlightStart() override;

protected:
    virtual bool IsOpen() const = 0;
    // It is asked every second, since the server may change what an order brings.
    virtual ResData ValueOf(const StorageOrderItem& order) const = 0;

private:
    ResData shown;
};

}
