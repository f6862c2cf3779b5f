#pragma once
// Five Courses: a chain of orders, each with its own deadline, and a prize for the whole chain. The player joins by
// entering the board. CreatorLimitLine moves the chain on and pays; a missed deadline ends it for this run.
#include <optional>
#include <string>
#include <vector>

#include "events/orders/TimedOrderModel.h"
#include "events/orders/line/LimitOrderLineConfigManager.h"
#include "game/orders/model/OrderEvents.h"
#include "sdk/storage/records/Order.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupLimitOrder = "Activity/LimitOrderLine/UIPopupLimitOrderLine";
}

namespace Game {

class LimitOrderLineModel : public TimedOrderModel<StorageLimitOrderLine>, public OneActivity<LimitOrderLineModel> {
public:
    using Chain = Config::TimeOrderLineGroup;

    LimitOrderLineModel();

    StorageLimitOrderLine& LimitOrderLine() const { return Storage(); }
    int GroupId() const { return Storage().groupId; }
    int CompleteNum() const { return Storage().completeNum; }
    int AnimNum() const { return Storage().animNum; }

    // --- The chain

    std::vector<const Chain*> OrderLineGroupConfigList() const;  // those of the player's user group
    const Chain* FindChain(int id) const;                        // among these; null if it is not
    const Chain* GetGroupConfig() const { return FindChain(GroupId()); }
    ResList GetGroupRewards() const;
    static std::optional<BandedOrder> FindOrderRow(int id);

    // These three are 0 or empty unless the event runs and the player has joined.
    int GetGroupOrderCount() const;
    std::string GetOrderProgress() const;  // "2/5"
    float GetProgress() const;

    // --- Playing

    // Makes the first order and starts its countdown. If no order can be made, the player may still join later.
    bool TryJoin();
    bool CanShowJoin();                // joins and opens the window
    void UpdateJoinTime(int orderId);  // starts the countdown of that row, if there is one

private:
    void OnRunBegins(StorageLimitOrderLine& record) override;
    void FollowSheets() override;
    void ForgetFinishedOrders() override;
    const Chain* ChainForLevel(int level) const;
};

}
