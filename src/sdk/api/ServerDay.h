#pragma once
// The day by which the shop renews its goods and the seasons their tasks, and by which reports count. It ends at
// midnight UTC by the server's clock, whatever the device's clock and time zone say. Pop-ups and ad limits count the
// device's local days instead: see Calendar.h.
#include <cstdint>

namespace Sdk::ServerDay {

// Whether the day in which that time lies is still going on. The time was taken from APIManager::Now().
//
//   if (ServerDay::IsToday(counter.since)) return;
//   counter.purchases = 0;
//   counter.since = APIManager::Now();
bool IsToday(int64_t since);
// For goods: that time if its day is still going on, and 0 if it is over. If a clock has noted it that was ahead, it
// becomes now: what was taken by such a clock comes back at midnight.
int64_t TimeOfToday(int64_t since);
int64_t TimeLeft();  // milliseconds until midnight, by the whole second: never 0

}
