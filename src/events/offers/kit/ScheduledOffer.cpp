#include "events/offers/kit/ScheduledOffer.h"

#include "events/core/schedule/ActivityManager.h"

namespace Game {

// After a restart the store can be quicker than the schedule. Without its run, the offer would sell the pack again.
bool ScheduledOffer::PrepareDelivery() {
    event.RequireSheets();
    return ActivityManager::Instance().HasSchedule();
}

}
