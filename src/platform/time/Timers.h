#pragma once
// Calls for later. They go on while their owner's node is hidden and end with the owner. Never run inside the call
// that asks for them.
#include <cstdint>
#include <functional>
#include <string>

#include "platform/core/Object.h"

namespace Platform {

enum class ClockKind : uint8_t { Game, Real };

class TimerHandle {
public:
    TimerHandle() = default;
    explicit TimerHandle(uint64_t id) : id(id) {}
    bool IsRunning() const;
    void Cancel();  // harmless when done
    uint64_t Id() const { return id; }

private:
    uint64_t id = 0;
};

// Once, `seconds` from now; 0 means in the next timer step. `owner` may be none: then it survives scene changes.
TimerHandle After(const Object* owner, double seconds, std::function<void()> call, ClockKind clock = ClockKind::Game);

// Again and again. A first delay of 0 runs in this frame's timer step, not inside this call. A late frame gives one
// run, no catching up. Two may share a name.
TimerHandle Every(const Object* owner, std::string name, double first, double period, std::function<void()> call,
                  ClockKind clock = ClockKind::Game);
void CancelEvery(const Object* owner, const std::string& name);  // all of that name
void CancelAllEvery(const Object* owner);

// For the frame loop, once a frame after the tweens.
void StepTimers();

}
