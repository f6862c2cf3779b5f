#include "events/offers/link/GiftBagLinkSheets.h"

#include <algorithm>

#include "events/offers/kit/OfferRows.h"

namespace Config {

bool GiftBagLinkSheets::IsSoundFor(Game::eProductType product) const {
    return std::ranges::all_of(packs, [product](const GiftBagLinkResource& pack) {
        return Game::OfferRows::AreContents(pack.RewardID, pack.Amount) &&
               (!pack.IsPaid() || Game::OfferRows::IsShopRowOf(product, pack.ConsumeAmount));
    });
}

}
