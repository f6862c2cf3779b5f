// Tells the simple player what the last order of Wedding Rush pays besides its own rewards.
#include "debug/player/Belongings.h"
#include "events/orders/wedding/CrazeOrderModel.h"
#include "framework/Feature.h"

namespace Game {

namespace {

ResList PayOfLastWeddingOrder(const StorageOrderItem& order) {
    const CrazeOrderModel& wedding = CrazeOrderModel::Instance();
    const auto& stages = CrazeOrderModel::Stages();
    if (TypeOfOrder(order) != OrderType::CrazeOrder || stages.IsEmpty()) return {};
    return wedding.CompleteNum() + 1 < stages.At(stages.Count() - 1)->OrderNum ? ResList() : wedding.FinalRewards();
}

}

void AddWeddingHabits(Feature& feature) {
    feature.Add(OrderPay{PayOfLastWeddingOrder});
}

}
