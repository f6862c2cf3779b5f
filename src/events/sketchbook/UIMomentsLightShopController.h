#pragma once
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "store/model/SaleItem.h"

namespace Game {

struct MomentsLightBundleItem;

// Sells brushes: bundles for money, and a few things a day that are free, cost gems or a video.
class UIMomentsLightShopController : public EventWindow<> {
    void PrivateAwake() override;

    void AddBundle(Node& card, const MomentsLightBundleItem& bundle);
    void AddDailyItem(Node& card, size_t place);
    void Refresh();
    void ShowDailyItem(size_t place);
    void BuyDailyItem(size_t place);

    struct BundleCard {
        Ref<Node> node;
        const MomentsLightBundleItem* bundle;
    };
    struct DailyCard {
        Ref<Node> node;
        StoreItemPtr forVideo;  // what its button offers
    };
    std::vector<BundleCard> bundles;
    std::vector<DailyCard> dailyItems;  // in the order of the day's list
};

}
