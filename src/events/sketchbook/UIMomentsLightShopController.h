#pragma once
#include <vector>

#include "events/kit/views/EventWindow.h"

namespace Game {

struct MomentsLightBundleItem;

// Sells brushes: bundles for money, and a few things a day that are free, cost gems or a video.
class UIMomentsLightShopController : public EventWindow<> {
    void PrivateAwake() override;

    void AddBundle(Node& card, const MomentsLightBundleItem& bundle);
    void AddDailyItem(Node& card, size_t place);
    void BindVideo(Node& button, size_t place);
    void Refresh();
    void ShowDailyItem(Node& card, size_t place);
    void BuyDailyItem(size_t place);

    struct BundleCard {
        Ref<Node> node;
        const MomentsLightBundleItem* bundle;
    };
    std::vector<BundleCard> bundles;
    std::vector<Ref<Node>> dailyItems;  // in the order of the day's list
};

}
