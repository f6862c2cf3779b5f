#pragma once
#include <optional>
#include <string_view>

#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Game {

// Single merge items that the shop sells for a while, and other windows sell along. Without a shop nothing is on sale.
class FlashSale : public Replaceable<FlashSale> {
public:
    struct Offer {
        int price = 0;               // gems, or videos
        std::string_view placement;  // of the videos; empty when it costs gems
        int watched = 0;             // videos so far
    };
    virtual std::optional<Offer> Find(int /*itemId*/) const { return std::nullopt; }  // none when it is sold out, too
    virtual bool AddWatchRvCount(int /*itemId*/) {
        return false;
    }                                                 // true when it was the last one needed: they count anew
    virtual void BuyFlashSaleItem(int /*itemId*/) {}  // books it; everybody hears FLASH_SALE_REFRESH
};

}
