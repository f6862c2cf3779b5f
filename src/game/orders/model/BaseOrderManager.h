#pragma once
// Owns the open customer orders, which live in the saved player. It fills empty slots by asking the creators, every
// thirty seconds and on request, answers what the orders need, and serves them.
//
// Serving is one step: when Serve returns, the items are gone, the rewards are paid and the next orders exist. The
// card animates it afterwards, and nothing is lost when that is cut short.
//
// BaseOrderManager.cpp holds slots and queries, OrderGeneration.cpp makes and prices an order, and OrderCompletion.cpp
// serves one.
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "framework/Manager.h"
#include "framework/Presence.h"
#include "game/orders/model/ServedOrder.h"
#include "platform/data/OrderedMap.h"
#include "sdk/storage/StorageList.h"

namespace Game {

// What a creator wants an order to be.
struct OrderRequest {
    int id = -1;                    // of its table row; -1 without one
    std::vector<int> requirements;  // one entry for each item; entries below 1 are skipped
    OrderType type = OrderType::Fix;
    SlotType slot = SlotType::Slot1;
    int headId = 0;        // 0 picks a neighbour who is not waiting yet
    ResList rewards = {};  // without any the order pays its price in coins
    ResList extraRewards = {};
    int coinFactor = 0;  // percent of the price; 0 leaves it as it is
};

class BaseOrderManager : public Manager<BaseOrderManager> {
public:
    using ItemCounts = OrderedMap<int, int>;
    enum class Among { All, Shown };  // while there is no strip, every order counts as shown

    static const StorageList<StorageOrderItem>& CurrentOrders();
    static int FinishOrderCount();

    // ---- Slots

    // Runs when tables and player are there. Drops saved orders that can no longer be served and starts the timer.
    void Init();
    void InitInvoke();
    // Fills the empty slots and announces the new orders. The star journey wants the announcement even without any.
    void AutoTryCreateOrder(bool isStarJourney = false);
    OrderList TryCreateOrder(const OrderPtr& finishOrder);
    OrderPtr TryCreateOrder(SlotType slot, const OrderPtr& finishOrder);
    static void AnnounceOrders(const OrderList& orders);
    void TryRemoveOrder(int orgId);
    void TryRemoveOrder(OrderType type);
    void HideOrders(OrderType type) const;   // their cards leave the strip; AnnounceOrders brings them back
    void TryRemoveFinishOrderId(int orgId);  // the order of that row may come again
    void ResetRefreshTime(OrderType type);   // the slots of that type stop waiting

    OrderPtr GenerateOrder(const OrderRequest& request);
    static int RandomFreeHead();  // a neighbour who has no open order, if there is one
    // The coins for these items, less when they share a line or a producer with each other or with an open order.
    static int GetTotalPrice(const std::vector<int>& requirements);

    // ---- Queries

    bool HaveOrder(int orgId) const;
    bool IsFinishOrder(int orgId) const;
    OrderPtr GetOrderItem(std::string_view id) const;
    OrderList GetOrdersByType(OrderType type) const;
    int GetCurMaxTaskID() const;  // the largest id that is a number, or -1
    bool ItemIsOrderRequired(int itemId, Among among) const;
    ItemCounts GetOrderNeedCounts(Among among) const;
    bool IsOrderRequirementItem(int itemId) const;  // a shown order that may be served now wants it
    bool IsOrderRequirementItemStorage(int itemId) const { return ItemIsOrderRequired(itemId, Among::All); }
    bool IsFinishAndOrderRequirement(int itemId) const;  // and that order's card is ready
    bool CanCompleteOrder(std::string_view orderId) const;
    OrderPtr GetFirstCompletableOrder() const;
    int GetFirstCompletableOrderIndex() const;
    static bool CanCreateOrderUI(OrderType type);            // an event's orders hide while it is closed
    static bool MayBeServed(const StorageOrderItem& order);  // the week's order waits for its event
    static OrderList ServableOrders();                       // those that neither hide nor wait
    // An item is missing that producers skip at this energy multiplier, since they give larger ones.
    static bool LacksSmallThing(const StorageOrderItem& order, int multiplier);

    // ---- Serving

    static ItemCounts GetOrderRequirementMap(const StorageOrderItem& order);
    // Counts an item on the main board, in the bag and in the VIP bag.
    struct Stock {
        int onBoard = 0, inBags = 0;
    };
    static Stock CountStock(int itemId);
    bool HasAllItems(const StorageOrderItem& order) const;

    struct ServeOptions {
        bool checkHave = true;  // false serves the order without its items; those at hand are still taken
        bool isDiscount = false;
        int gems = 0;  // the price, paid in the same step
    };
    // Changes nothing and returns nothing when the order is not open or an item is missing.
    std::optional<ServedOrder> Serve(OrderPtr order, ServeOptions options, OrderCardView* card = nullptr);
    // Serves the card's order and starts its animation, which others may join. Returns false when nothing was served.
    bool FinishOrder(OrderCardView* orderArea, ServeOptions options);
    void RewardAnimEndLogic(const ServedOrder& served);
    // Calls when all that was served has arrived and the screen is free: the moment for a window about it.
    void WhenDelivered(std::function<void()> call);
    bool IsDelivering() const { return !afterDelivery->expired(); }  // such a call is still to come

    static ResList AddReward(const std::string& orderId, ResList rewards);  // returns what was paid in their place
    static int GetDetectiveCoin(const StorageOrderItem& order);

    // ---- For the debug options

    bool IsOpenDebugModule = false;                          // cards show their order's data
    std::set<std::string, std::less<>> DebugFinishOrderIds;  // these can be served without their items
    bool IsDebugFinishOrder(std::string_view orderId) const { return DebugFinishOrderIds.contains(orderId); }

private:
    void DropBrokenOrders();
    static void PutUnknownAside();
    void RecordFinish(const OrderPtr& order);
    void FinishOrderPopLogic();

    bool isServing = false;  // inside Serve, where listeners run
    using Calls = std::vector<std::function<void()>>;
    OfPlayer<std::weak_ptr<Calls>> afterDelivery;  // its timer keeps them
};

}

extern template class Framework::Manager<Game::BaseOrderManager>;
