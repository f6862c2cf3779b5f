#pragma once
// While It Is Hot: one special order, which pays a prize on top of its coins if it is served in time. The player joins
// by entering the board.
#include <string_view>

#include "events/orders/TimedOrderModel.h"
#include "sdk/storage/records/Order.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupLimitedTimeOrder = "Activity/LimitTimeOrder/UIPopupLimitedTimeOrder";
}

namespace Game {

class LimitTimeOrderModel : public TimedOrderModel<StorageLimitTimeOrder>, public OneActivity<LimitTimeOrderModel> {
public:
    LimitTimeOrderModel();

    StorageLimitTimeOrder& LimitTimeOrder() const { return Storage(); }
    OrderPtr OpenOrder() const;       // null without one
    int64_t GetOpenDuration() const;  // the whole length of the countdown, in milliseconds

    // Makes the order and starts the countdown. If no order can be made, the player may still join later.
    bool TryJoin();
    bool CanShowJoin();  // joins and opens the window

private:
    void FollowSheets() override;
    void ForgetFinishedOrders() override;
};

}
