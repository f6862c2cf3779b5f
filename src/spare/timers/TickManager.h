#pragma once
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"

namespace Game {

// Not for new code: use Every or a component's OnFrame.
// Calls listeners every frame with the frame time, and once for each accumulated second, at most once a frame. A
// listener that is added during the calls runs in the same frame.
class TickManager : public Manager<TickManager> {
public:
    void AddTick(Callback<float> call) { Add(ticks, std::move(call)); }
    void RemoveTick(const Callback<float>& call) { Remove(ticks, call); }  // the first equal one
    void AddSecond(Callback<float> call) { Add(seconds, std::move(call)); }
    void RemoveSecond(const Callback<float>& call) { Remove(seconds, call); }

    void OnFrame() override;

private:
    using List = std::vector<Callback<float>>;
    static void Add(List& list, Callback<float> call);
    static void Remove(List& list, const Callback<float>& call);
    static void Walk(List& list, float time);
    List ticks, seconds;
    float timeDelta = 0;
};

}
