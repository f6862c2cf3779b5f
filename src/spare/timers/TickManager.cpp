#include "spare/timers/TickManager.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/core/Guard.h"

namespace Game {

void TickManager::Add(List& list, Callback<float> call) {
    if (call) list.push_back(std::move(call));
}

void TickManager::Remove(List& list, const Callback<float>& call) {
    auto found = std::find(list.begin(), list.end(), call);
    if (found != list.end()) list.erase(found);
}

void TickManager::Walk(List& list, float time) {
    for (size_t i = 0; i < list.size(); ++i) {
        Callback<float> call = list[i];
        Guarded("a tick", [&] { call(time); });
    }
}

void TickManager::OnFrame() {
    auto passed = static_cast<float>(Clock::FrameTime());
    Walk(ticks, passed);
    timeDelta += passed;
    if (timeDelta < 1) return;
    timeDelta -= 1;
    Walk(seconds, 1);
}

}
