#include "sdk/api/StoppedClock.h"

#include <utility>

#include "platform/core/Clock.h"
#include "sdk/api/APIManager.h"

namespace Sdk {

void StoppedClock::SetTime(const Platform::Query<Saved<int64_t>*>& find, int64_t fromNow) {
    Saved<int64_t>* field = find();
    if (!field) return;
    const int64_t time = APIManager::Now() + fromNow;
    *field = time;
    WhenItGoesOn({this, [find, fromNow, time] {
                      Saved<int64_t>* later = find();
                      if (later && *later == time) *later = APIManager::Now() + fromNow;
                  }});
}

void StoppedClock::WhenItGoesOn(Platform::Callback<> call) {
    const APIManager& server = APIManager::Instance();
    const bool isStopped = server.GetServerTime() == server.GetLastSyncServerTime() &&
                           Platform::Clock::DeviceMs() != static_cast<int64_t>(server.GetLastSyncLocalTime());
    if (isStopped) waiting.Add(std::move(call));
}

void StoppedClock::GoOn() {
    waiting.Raise();
    waiting.RemoveAll();
}

}
