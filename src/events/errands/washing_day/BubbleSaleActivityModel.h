#pragma once
// Washing Day: once the player has seen its window, a new bubble may cost fewer gems. The discount is drawn once and
// saved with the bubble, so it outlasts the event.
#include <string_view>

#include "events/kit/model/EventModel.h"
#include "sdk/storage/records/Offers.h"

namespace Config {
struct BubbleSaleConfig;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupBubbleSale = "Activity/BubbleSale/UIPopupBubbleSale";
}

namespace Game {

class BubbleSaleActivityModel : public EventModel<StorageBubbleSale>, public OneActivity<BubbleSaleActivityModel> {
public:
    BubbleSaleActivityModel();

    StorageBubbleSale& BubbleSaleData() const { return Storage(); }

    // Returns null for a price above every band.
    const Config::BubbleSaleConfig* GetBubbleSaleConfigByPrice(int price) const;
    // Draws the percentage of its price that a new bubble with this item costs. 0 means the full price.
    int GetBubbleDiscount(int itemId) const;

    bool TryOpenMain();
    bool CanShowUI();  // opens the window once a day
};

}
