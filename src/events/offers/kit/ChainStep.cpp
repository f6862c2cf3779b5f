#include "events/offers/kit/ChainStep.h"

#include <algorithm>

#include "events/kit/packs/PackRows.h"

namespace Game {

bool ChainStep::AreSound(const Config::Table<ChainStep>& steps, eProductType product) {
    return std::ranges::all_of(steps, [product](const ChainStep& step) {
        return PackRows::AreContents(step.RewardId, step.Amount) &&
               (!step.IsPaid() || PackRows::IsShopRowOf(product, step.ConsumeAmount));
    });
}

}
