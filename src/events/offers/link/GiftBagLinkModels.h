#pragma once
// The two pack chains. They run side by side and share nothing but their rules.
#include <string_view>

#include "events/offers/link/GiftBagLinkChain.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIGiftBagLink = "Activity/GiftBagLinkOne/UIGiftBagLink";
inline constexpr std::string_view UIGiftBagLinkTwo = "Activity/GiftBagLinkTwo/UIGiftBagLink";
}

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
