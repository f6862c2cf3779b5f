#pragma once
#include "game/orders/model/OrderTypes.h"
#include "platform/scene/Component.h"

namespace Game {

// An order that carries stars, with what it lacks and what it costs to have it served at once.
class StarJourneyShopItem : public Component {
public:
    void OnCreate() override;
    void Init(const OrderPtr& shown, int starNum);

private:
    OrderPtr order;
};

}
