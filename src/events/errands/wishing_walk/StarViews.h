#pragma once
#include "events/kit/views/EventIcon.h"
#include "game/orders/strip/OrderBadge.h"

namespace Game {

// The stars on an order.
class StarBadge : public OrderValueBadge {
public:
    void OnCreate() override;

private:
    bool IsOpen() const override;
    ResData ValueOf(const StorageOrderItem& order) const override;
};

// The walk's icon on the order strip. It calls while a gate is open.
class Game_Journey : public EventIcon {
public:
    bool IsShowInScene() const;  // at least in part
    static Vec2 ConvertToScreenSpace(const Node& view);

private:
    void OnRefresh() override;

    bool isCalling = false;
};

// Lies beside the order strip while the walk goes on. The stars of an order fly to it, and a tap opens the walk.
class MergeStarJourney : public Component {
public:
    static constexpr const char* View = "Activity/StarJourney/StarJourney";
    static void Refresh();  // makes it when the walk is there, and shows it while that goes on
    static Node* Find();    // null while it does not show

    void OnCreate() override;
    void UpdateStarJourney();
};

}
