// The widgets that offers share.
#include "events/offers/kit/OfferButton.h"
#include "framework/Feature.h"

namespace Game {

void AddOfferKit(Feature&) {
    RegisterComponents<OfferButton>();
}

}
