#pragma once
// What the Growing Gift tells its views. All three are raised at once, when the record has changed.
#include "events/offers/OfferEvents.h"

namespace Game {

inline constexpr Event<> EventGiftBagProgressBuyStateChange{EventEnum::GiftBagProgressBuyStateChange};
inline constexpr Event<int /*taskId*/> EventGiftBagProgressCollectTask{EventEnum::GiftBagProgressCollectTask};
inline constexpr Event<int /*taskId*/> EventGiftBagProgressCompleteTask{EventEnum::GiftBagProgressCompleteTask};

}
