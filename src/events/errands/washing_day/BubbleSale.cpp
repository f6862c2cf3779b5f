// Joins Washing Day to the game.
#include <cstdint>

#include "events/errands/washing_day/BubbleSaleActivityModel.h"
#include "events/kit/EventSetup.h"
#include "events/kit/views/EventNotice.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/MergeManager.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/records/Game.h"

namespace Game {

// Announces the sale. It counts down to the end of the run's reward time.
class UIPopupBubbleSaleController : public EventNotice {
    int64_t TimeLeft() const override { return Owner().ManualEnd ? 0 : Owner().GetActivityRewardLeftTime(); }
};

namespace {

BubbleSaleActivityModel& Sale() {
    return BubbleSaleActivityModel::Instance();
}

class SaleDiscount : public BubbleDiscount {
    int PercentOfPrice(int itemId) const override { return Sale().GetBubbleDiscount(itemId); }
};

int CountDiscountedBubbles() {
    int count = 0;
    for (int cell = 0; MergeItemPtr item = MergeManager::Instance().GetBoardItem(cell, MergeBoardEnum::Main); ++cell)
        count += item->bubbleDiscount > 0;
    return count;
}

}

void AddBubbleSale(Feature& feature) {
    EventSetup event(feature, Sale(),
                     {.join = [] { Sale().Storage().isShowStart = true; }, .earn = [] { return ResList{}; }});
    event.Window<UIPopupBubbleSaleController>(UINameConst::UIPopupBubbleSale);
    event.PopUp("BubbleSaleActivityModel.CanShowUI", [] { return Sale().CanShowUI(); });
    auto open = [] { Sale().TryOpenMain(); };
    event.Entry(
        {.key = "Dc_HomeBubbleSale", .view = "Prefabs/Activity/BubbleSale/DynamicHome_BubbleSale", .open = open});
    feature.Provide<SaleDiscount>();
    feature.ScriptKey("sale-bubbles", CountDiscountedBubbles);
}

}
