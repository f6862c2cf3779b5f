#include "sdk/api/StoppedClock.h"

#include <algorithm>
#include <utility>

#include "platform/core/Clock.h"
#include "sdk/api/APIManager.h"

namespace Sdk {

void StoppedClock::SetTime(const Platform::Query<Saved<int64_t>*>& find, int64_t fromNow) {
    Saved<int64_t>* field = find();
    if (!field) return;
    *field = APIManager::Now() + fromNow;
    WhenItGoesOn({this, [find, fromNow](int64_t from, int64_t to) {
                      Saved<int64_t>* later = find();
                      if (later && *later == from + fromNow) *later = to + fromNow;
                  }});
}

void StoppedClock::WhenItGoesOn(Move move) {
    const APIManager& server = APIManager::Instance();
    const bool isStopped = server.GetServerTime() == server.GetLastSyncServerTime() &&
                           Platform::Clock::DeviceMs() != static_cast<int64_t>(server.GetLastSyncLocalTime());
    if (!isStopped) return;
    stoppedAt = APIManager::Now();
    waiting.Add(std::move(move));
}

void StoppedClock::GoOn() {
    waiting.Raise(stoppedAt, APIManager::Now());
    waiting.RemoveAll();
}

StoppedClock::InSave::InSave() {
    StoppedClock& clock = Instance();
    if (clock.waiting.IsEmpty()) return;
    byDevice = std::max(clock.stoppedAt, Platform::Clock::DeviceMs() + APIManager::Instance().GetServerTimeOffset());
    clock.waiting.Raise(clock.stoppedAt, byDevice);
}

StoppedClock::InSave::~InSave() {
    if (byDevice != 0) Instance().waiting.Raise(byDevice, Instance().stoppedAt);
}

}
