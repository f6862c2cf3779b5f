#pragma once
// Timers that their owner advances by hand. For a call on the game's clock use After or Every.
#include <algorithm>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Framework {

class Timer {
public:
    explicit Timer(float length) : interval(length) {}

    // Returns whether the time is up.
    bool Update(float deltaTime) {
        current = std::min(current + deltaTime, interval);
        return IsOver();
    }
    bool IsOver() const { return current >= interval; }
    float Normalize() const { return interval > 0 ? current / interval : 1; }
    float Current() const { return current; }
    float Interval() const { return interval; }
    float Remain() const { return interval - current; }

    void Reset() { current = 0; }
    void SetInterval(float value) { interval = value; }
    void SetCurrent(float value) { current = value; }

private:
    float current = 0, interval;
};

// Also reports each cycle on its way, at most one an update, and pauses itself at its end.
class AdvancedTimer : public Timer {
public:
    AdvancedTimer(float length, float cycleLength) : Timer(length), cycle(cycleLength) {}

    bool Update(float deltaTime) {
        if (isPaused) return false;
        bool isOver = Timer::Update(deltaTime);
        inCycle += deltaTime;
        if (inCycle >= cycle) {
            onCycle(*this);
            inCycle -= cycle;
        }
        if (!isOver) return false;
        onEnd(*this);
        Pause();
        return true;
    }
    void Pause() { isPaused = true; }
    void Start() { isPaused = false; }

    Platform::Callback<AdvancedTimer&> onCycle, onEnd;

private:
    float cycle, inCycle = 0;
    bool isPaused = false;
};

}
