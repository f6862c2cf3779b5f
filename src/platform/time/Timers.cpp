#include "platform/time/Timers.h"

#include <algorithm>
#include <deque>
#include <tuple>
#include <utility>
#include <vector>

#include "platform/core/Clock.h"
#include "platform/core/Guard.h"

namespace Platform {

namespace {

struct Timer {
    std::function<void()> call;
    std::string name;
    LifeRef owner;
    double due = 0, period = 0;
    uint32_t generation = 1;  // counts the reuses of this slot
    ClockKind clock = ClockKind::Game;
    bool repeats = false;

    bool IsOwnedBy(const Object* object) const {
        return owner.Target() == object && owner.WasSet() == (object != nullptr);
    }
    bool HasLostOwner() const { return owner.WasSet() && !owner.IsAlive(); }
};

// A queue entry. The soonest comes first, and ties keep the order of their requests.
struct Turn {
    double due;
    uint64_t order;
    uint64_t id;
    bool operator<(const Turn& other) const { return std::tie(other.due, other.order) < std::tie(due, order); }
};

// Absorbs the rounding error of summed frame times, which would otherwise delay a call by a frame.
constexpr double tolerance = 1e-6;

std::deque<Timer> timers;  // slots keep their address while a call adds more timers
std::vector<uint32_t> freePlaces;
std::vector<Turn> queues[2];    // one for each clock
std::vector<Turn> forNextStep;  // asked for during this step, or had their turn in it
uint64_t lastOrder = 0;
bool stepping = false;
double stepTime[2];
uint64_t runningId = 0;  // the call under way; whether it will run again is settled when it returns
bool runsAgain = false;

double TimerTime(ClockKind clock) {
    if (stepping) return stepTime[static_cast<int>(clock)];
    return clock == ClockKind::Game ? Clock::GameTime() : Clock::RealTime();
}

uint64_t IdOf(uint32_t place) {
    return static_cast<uint64_t>(timers[place].generation) << 32 | place;
}

// Returns the timer with that id, or null if it has ended.
Timer* Find(uint64_t id) {
    uint32_t place = static_cast<uint32_t>(id);
    if (id == 0 || place >= timers.size() || timers[place].generation != id >> 32) return nullptr;
    return &timers[place];
}

void Enqueue(const Turn& turn, ClockKind clock) {
    auto& queue = queues[static_cast<int>(clock)];
    queue.push_back(turn);
    std::push_heap(queue.begin(), queue.end());
}

TimerHandle Add(Timer timer, double delay) {
    uint32_t place;
    if (freePlaces.empty()) {
        place = static_cast<uint32_t>(timers.size());
        timers.emplace_back();
    } else {
        place = freePlaces.back();
        freePlaces.pop_back();
    }
    timer.due = TimerTime(timer.clock) + std::max(delay, 0.0);
    timer.generation = timers[place].generation;
    timers[place] = std::move(timer);

    Turn turn{timers[place].due, ++lastOrder, IdOf(place)};
    // A repeating timer added during a timer step runs in that step. A single call waits for the next one, so a call
    // that reschedules itself runs once a frame.
    if (stepping && !timers[place].repeats)
        forNextStep.push_back(turn);
    else
        Enqueue(turn, timers[place].clock);
    return TimerHandle(turn.id);
}

void Release(uint64_t id) {
    uint32_t place = static_cast<uint32_t>(id);
    Timer& timer = timers[place];
    auto call = std::move(timer.call);  // destroyed last, since its captures may cancel or add timers
    timer.call = nullptr;
    timer.owner = {};
    timer.repeats = false;
    ++timer.generation;
    freePlaces.push_back(place);
}

void Run(const Turn& turn) {
    Timer* timer = Find(turn.id);
    if (!timer) return;
    if (timer->HasLostOwner()) return Release(turn.id);
    runningId = turn.id;
    runsAgain = timer->repeats;
    Guarded("a delayed call", timer->call);
    runningId = 0;
    if (!runsAgain) return Release(turn.id);
    double now = TimerTime(timer->clock), next = timer->due + timer->period;
    timer->due = next > now ? next : now + timer->period;
    forNextStep.push_back({timer->due, ++lastOrder, turn.id});
}

}

bool TimerHandle::IsRunning() const {
    Timer* timer = Find(id);
    return timer && !timer->HasLostOwner() && (id != runningId || runsAgain);
}

void TimerHandle::Cancel() {
    if (!Find(id)) return;
    if (id == runningId)
        runsAgain = false;
    else
        Release(id);
}

TimerHandle After(const Object* owner, double seconds, std::function<void()> call, ClockKind clock) {
    return Add({.call = std::move(call), .owner = owner, .clock = clock}, seconds);
}

TimerHandle Every(const Object* owner, std::string name, double first, double period, std::function<void()> call,
                  ClockKind clock) {
    return Add({.call = std::move(call),
                .name = std::move(name),
                .owner = owner,
                .period = std::max(period, 0.0),
                .clock = clock,
                .repeats = true},
               first);
}

void CancelEvery(const Object* owner, const std::string& name) {
    for (uint32_t place = 0; place < timers.size(); ++place)
        if (const Timer& timer = timers[place]; timer.repeats && timer.IsOwnedBy(owner) && timer.name == name)
            TimerHandle(IdOf(place)).Cancel();
}

void CancelAllEvery(const Object* owner) {
    for (uint32_t place = 0; place < timers.size(); ++place)
        if (const Timer& timer = timers[place]; timer.repeats && timer.IsOwnedBy(owner))
            TimerHandle(IdOf(place)).Cancel();
}

void StepTimers() {
    stepTime[0] = Clock::GameTime();
    stepTime[1] = Clock::RealTime();
    stepping = true;
    for (bool ran = true; ran;) {
        ran = false;
        for (int clock = 0; clock < 2; ++clock) {
            auto& queue = queues[clock];
            while (!queue.empty() && queue.front().due <= stepTime[clock] + tolerance) {
                std::pop_heap(queue.begin(), queue.end());
                Turn turn = queue.back();
                queue.pop_back();
                Run(turn);
                ran = true;
            }
        }
    }
    stepping = false;
    for (const Turn& turn : forNextStep)
        if (Timer* timer = Find(turn.id)) Enqueue(turn, timer->clock);
    forNextStep.clear();
}

}
