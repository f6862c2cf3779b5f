#include "events/offers/kit/ChainStep.h"

#include "events/kit/packs/PackRows.h"

namespace Game {

bool ChainStep::IsSound(eProductType product) const {
    return PackRows::AreContents(RewardId, Amount) && (!IsPaid() || PackRows::IsShopRowOf(product, ConsumeAmount));
}

}
