// Tells the simple player when a stray parcel comes and goes, and what the boxes on the orders may hold. It opens the
// parcel as it takes any other gift.
#include "debug/player/Belongings.h"
#include "events/orders/parcels/ActivitySurpriseBoxModel.h"
#include "events/orders/parcels/SurpriseBoxModel.h"
#include "framework/Feature.h"

namespace Game {

namespace {

// It comes once in a run. Its time may be over, and one that lies on the board may open by itself.
template <int change>
ResList StrayParcel() {
    const ActivitySurpriseBoxModel& event = ActivitySurpriseBoxModel::Instance();
    constexpr int parcel = 560001;
    return event.IsHandedOut() == (change < 0) ? ResList{{parcel, change}} : ResList();
}

// It is a prize like others, and vanishes when it is opened.
ResList KeptParcel() {
    constexpr int parcel = 560101;
    return CountBelongings()[parcel] > 0 ? ResList{{parcel, -1}} : ResList();
}

std::vector<Amounts> BoxOnOrder(const StorageOrderItem& order) {
    const SurpriseBoxModel& parcels = SurpriseBoxModel::Instance();
    std::vector<Amounts> draws;
    for (const ResData& reward : parcels.GetShowSurpriseBoxReward(parcels.GetItemBoxId(SlotOf(order))))
        for (int count = reward.count; count <= reward.countMax; ++count)
            draws.push_back(CountRewards({{reward.id, count}}));
    return draws;
}

}

void AddParcelHabits(Feature& feature) {
    feature.Add(PossiblePrize{StrayParcel<1>});
    feature.Add(PossiblePrize{StrayParcel<-1>});
    feature.Add(PossiblePrize{KeptParcel});
    feature.Add(OrderLuck{BoxOnOrder});
}

}
