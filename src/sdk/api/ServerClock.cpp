#include "sdk/api/ServerClock.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"

namespace Sdk {

using Platform::Clock;

namespace {

constexpr int64_t longestJump = 2 * 3600 * 1000;         // ms after the last answer that a clock may show which was set
constexpr int64_t mostDrift = 600'000;                   // ms between two clocks that agree
constexpr int64_t untilConfirmed = 8'000;                // ms; what comes sooner may be from the same wrong server
constexpr int64_t longestSlip = 180'000;                 // ms that one server may tell a time that nobody else does
constexpr uint64_t endOfCalendar = 253'402'300'800'000;  // the year 10000

// An answer may name no time at all.
bool IsInCalendar(uint64_t time) {
    return time > 0 && time < endOfCalendar;
}

}

// One server with a wrong clock must not end what its players play. So an answer counts if it says what the device's
// clocks expect, or else once a later one agrees: soon if the device's clock says so too or nobody has known better,
// and otherwise after minutes. Only the first of a run counts before that, since it is the device's clock that is wrong
// more often.
void ServerClock::Hear(uint64_t serverTime) {
    if (!IsInCalendar(serverTime)) return;
    const int64_t now = Clock::MsSinceBoot(), boot = static_cast<int64_t>(serverTime) - now;
    const auto isNear = [boot](int64_t other) { return std::abs(boot - other) < mostDrift; };
    const Doubt doubt = doubted && isNear(doubted->boot) ? *doubted : Doubt{.boot = boot, .since = now};
    const int64_t byDevice = Clock::DeviceMs() - now;
    const int64_t patience = bootTime && !isNear(byDevice) ? longestSlip : untilConfirmed;
    const bool isCertain = isNear(bootTime.value_or(byDevice)) || now - doubt.since >= patience;
    if (isCertain || !bootTime) Set(serverTime);
    if (isCertain) bootTime = boot;
    doubted = isCertain ? std::nullopt : std::optional(doubt);
}

void ServerClock::Set(uint64_t serverTime) {
    if (!IsInCalendar(serverTime)) return;
    isDeviceTrusted = false;
    lastServer = serverTime;
    lastDevice = static_cast<uint64_t>(Clock::DeviceMs());
    lastSinceBoot = Clock::MsSinceBoot();
}

int64_t ServerClock::PassedByDevice() const {
    return Clock::DeviceMs() - static_cast<int64_t>(lastDevice);
}

int64_t ServerClock::ReallyPassed() const {
    return Clock::MsSinceBoot() - lastSinceBoot;
}

bool ServerClock::HasJumped() const {
    constexpr int64_t tolerance = 60'000;
    return std::abs(PassedByDevice() - ReallyPassed()) >= tolerance;
}

bool ServerClock::IsInDoubt() const {
    return !isDeviceTrusted && (!HasAnswer() || doubted || HasJumped());
}

// A clock that somebody sets adds nothing, nor does it take back the hours that have counted already.
uint64_t ServerClock::Now() const {
    if (!HasAnswer()) return static_cast<uint64_t>(Clock::DeviceMs());
    const int64_t byDevice = PassedByDevice(), real = ReallyPassed();
    const bool isWrong = HasJumped() && (byDevice < 0 || byDevice > longestJump);
    if (!std::exchange(isDeviceWrong, isWrong) && isWrong) Platform::Log::Warning("时间前调");
    return lastServer + static_cast<uint64_t>(isWrong ? real : std::max(byDevice, real));
}

}
