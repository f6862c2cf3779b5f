#include "events/offers/kit/ChainStep.h"

#include <algorithm>

#include "events/offers/kit/OfferRows.h"

namespace Game {

bool ChainStep::AreSound(const Config::Table<ChainStep>& steps, eProductType product) {
    return std::ranges::all_of(steps, [product](const ChainStep& step) {
        return OfferRows::AreContents(step.RewardId, step.Amount) &&
               (!step.IsPaid() || OfferRows::IsShopRowOf(product, step.ConsumeAmount));
    });
}

}
