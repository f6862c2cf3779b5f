// The widgets that offers share.
#include "events/kit/packs/OfferButton.h"
#include "framework/Feature.h"

namespace Game {

void AddPackKit(Feature&) {
    RegisterComponents<OfferButton>();
}

}
