#pragma once
#include "game/orders/strip/OrderBadge.h"

namespace Game {

// Shows on an order's card the score that the order brings, while a race of that model runs.
template <class Model>
class SpeedRaceBadge : public OrderValueBadge {
    bool IsOpen() const override { return Model::Instance().IsShowReward(); }
    ResData ValueOf(const StorageOrderItem& order) const override {
        return {Model::Instance().Edition().scoreResource, Model::Instance().GetRandomTaskScore(order)};
    }
};

}
