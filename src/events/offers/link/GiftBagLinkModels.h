#pragma once
// The two pack chains. They run side by side and share nothing but their rules.
#include "events/offers/link/GiftBagLinkChain.h"

namespace Game {

// The Parcel Path.
class GiftBagLinkModel : public GiftBagLinkChain, public OneActivity<GiftBagLinkModel> {
public:
    GiftBagLinkModel();
};

// Bottle Post.
class GiftBagLinkTwoModel : public GiftBagLinkChain, public OneActivity<GiftBagLinkTwoModel> {
public:
    GiftBagLinkTwoModel();
};

}
