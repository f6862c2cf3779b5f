#pragma once
#include <string>
#include <string_view>

#include "game/economy/ResData.h"
#include "game/orders/strip/OrderBadge.h"

namespace Game {

// Stands in the customer's place on an order of a chain. It shows the last prize, the progress and the time left, and a
// tap opens the event's window.
class ChainOrderBadge : public OrderBadge {
public:
    void OnCreate() override;
    void Init(const StorageOrderItem& order) override;
    void Refresh(const StorageOrderItem& order) override;

protected:
    struct Chain {
        OrderType type;
        std::string_view name, window;
    };
    virtual Chain Own() const = 0;
    virtual ResList Prize() const = 0;
    virtual float Share() const = 0;           // of the way, 0 to 1
    virtual std::string Progress() const = 0;  // "2/5"
    virtual std::string TimeLeft() const = 0;
    virtual void CheckJoinEnd() = 0;  // takes the order away if its deadline has passed
    virtual void ShowMore() {}        // what only this chain shows

private:
    bool IsOwn(const StorageOrderItem& order) const { return TypeOfOrder(order) == Own().type; }
};

}
