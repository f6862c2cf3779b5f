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
    // Both leave out the stars that are still flying to the icon.
    static Progress LandedStars();
    static bool IsGateOpen();

private:
    void OnBound() override;
    void OnRefresh() override;
};

// Takes the place of that icon, on the board's frame, while the player has scrolled it away.
class MergeStarJourney : public Component {
public:
    static constexpr const char* View = "Activity/StarJourney/StarJourney";
    static void Refresh();  // makes it, shows it and hides it
    static Node* Find();    // the one of the two that is in sight; the stars of an order fly there

    void OnCreate() override;
    void UpdateStarJourney();

private:
    bool isNeeded = false;
};

}
