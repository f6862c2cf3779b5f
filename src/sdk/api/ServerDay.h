#pragma once
// The day by which the shop renews its goods and the seasons their tasks. It ends at midnight UTC by the server's
// clock, whatever the device's clock and time zone say. Pop-ups and ad limits count the device's local days instead:
// see Calendar.h.
#include <cstdint>

namespace Sdk::ServerDay {

// Whether the day in which that time lies is still going on. The time was taken from APIManager::Now().
//
//   if (ServerDay::IsToday(counter.since)) return;
//   counter.purchases = 0;
//   counter.since = APIManager::Now();
bool IsToday(int64_t since);
// That time, or now if a clock has noted it that was ahead. Goods that were taken by such a clock count as today's, and
// come back at midnight.
int64_t NotAhead(int64_t since);
int64_t TimeLeft();  // milliseconds until midnight, by the whole second: never 0

}
