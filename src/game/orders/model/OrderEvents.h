#pragma once
// Four events keep a chain of orders in a slot of their own. Their models implement these interfaces and call Use();
// the creators in creators/EventCreators.h make the orders. Without the event its slot stays empty.
#include <optional>
#include <vector>

#include "framework/Replaceable.h"
#include "game/economy/ResData.h"

namespace Game {

// A row of an event's order sheet. The order asks for one item from each band of difficulty.
struct BandedOrder {
    int Id = 0;
    std::vector<int> MinDifficulty, MaxDifficulty;
    ResList rewards = {};  // only limited-time orders have some
};

class LimitTimeOrderEvent : public Replaceable<LimitTimeOrderEvent> {
public:
    virtual bool CanCreateOrderUI() const { return false; }
    virtual bool IsRunning() const { return false; }  // the event is open and the player's time has not ended
    virtual bool HasOrderRow(int /*id*/) const { return false; }
    virtual void CompleteAllOrder() {}
};

// Its position in the chain is saved in StorageLimitOrderLine.
class LimitOrderLineEvent : public Replaceable<LimitOrderLineEvent> {
public:
    struct Group {
        std::vector<int> OrderIds;
        ResList rewards;
    };
    virtual bool CanCreateOrderUI() const { return false; }
    virtual bool IsRunning() const { return false; }
    virtual std::optional<Group> FindGroup(int /*id*/) const { return std::nullopt; }
    virtual std::optional<BandedOrder> FindOrderRow(int /*id*/) const { return std::nullopt; }
    virtual void UpdateJoinTime(int /*orderId*/) {}
    virtual void CompleteAllOrder() {}
    virtual void OpenFinishedWindow() {}
};

// Its stage and count are saved in StorageCrazeOrder.
class CrazeOrderEvent : public Replaceable<CrazeOrderEvent> {
public:
    struct OrderRow {
        int Stage, MinDifficulty, MaxDifficulty, CoinFactor;
    };
    struct StageRow {
        int Id;
        int OrderNum;  // counts from the start of the event
        ResList rewards;
    };
    virtual bool CanCreateOrderUI() const { return false; }
    virtual bool IsRunning() const { return false; }
    virtual std::vector<OrderRow> OrderRows() const { return {}; }  // of the player's group
    virtual std::vector<StageRow> StageRows() const { return {}; }
    virtual ResList FinalRewards() const { return {}; }
    virtual void CompleteAllOrder() {}
    virtual void OpenFinishedWindow() {}
};

class WeekRewardEvent : public Replaceable<WeekRewardEvent> {
public:
    virtual bool CanShowEntrance() const { return false; }
    virtual bool CanCompletedTask() const { return false; }
    virtual float GetCoefficient() const { return 1; }  // multiplies the coins of its orders
    virtual int GetCurrentOrderId() const { return -1; }
    virtual std::optional<BandedOrder> FindOrderRow(int /*id*/) const { return std::nullopt; }
};

// ---- Events that change all orders

class RecoverCoinEvent : public Replaceable<RecoverCoinEvent> {
public:
    virtual int ChangeTaskRewardType(int resourceId) const { return resourceId; }  // coins become its stars
};

class ThemeDecorationEvent : public Replaceable<ThemeDecorationEvent> {
public:
    virtual bool IsOpened() const { return false; }  // missing items stand on pink
};

}
