#pragma once
// All that one of the four one-plus-N chains has of its own.
#include <string_view>

#include "common/events/Event.h"
#include "events/kit/model/TimedEvent.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/one_and_n/OneAndNSheets.h"
#include "sdk/storage/records/Offers.h"
#include "store/packs/PackSeller.h"

namespace Sdk {
class StorageHome;
}

namespace Game {

struct OneAndNEdition {
    const char* name;  // "1+1", in the log and the options panel
    EventInfo event;
    SaleTerms terms;
    Record<StorageOneAndOne> StorageHome::*record;
    const OneAndNSheets& (*sheets)();
    const char* sheetsPath;
    PackRows::GroupColumn normalGroup, inEventGroup;

    std::string_view window, coolTimeKey, popUp, entryKey, entryView;
    Event<> refresh;  // is raised when the player has collected the rewards of a step
    struct {
        Protocol::GameEventType pop, purchase, success;
    } analytics;
};

}
