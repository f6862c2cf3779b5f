#include <algorithm>

#include "platform/Cover.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"

namespace Platform {

struct InputLock::Entry {
    LifeRef owner;
    std::string reason;
    bool released = false;
    bool IsHeld() const { return !released && (!owner.WasSet() || owner.IsAlive()); }
};

struct InputLock::Registry {
    std::vector<std::weak_ptr<Entry>> locks;
    uint64_t taken = 0;
    InputLock gameSwitch;

    std::vector<std::shared_ptr<Entry>> Held() {
        std::vector<std::shared_ptr<Entry>> held;
        for (const auto& lock : locks)
            if (auto entry = lock.lock(); entry && entry->IsHeld()) held.push_back(std::move(entry));
        locks.assign(held.begin(), held.end());
        return held;
    }
};

// Never destroyed, since locks may be held until the very end of the program.
InputLock::Registry& InputLock::All() {
    static Registry& registry = *new Registry;
    return registry;
}

InputLock::InputLock(const Object* owner, std::string reason)
    : entry(std::make_shared<Entry>(Entry{LifeRef(owner), std::move(reason)})) {
    All().locks.push_back(entry);
    ++All().taken;
}

void InputLock::Release() {
    if (entry) entry->released = true;
    entry.reset();
}

bool InputLock::IsHeld() const {
    return entry && entry->IsHeld();
}
uint64_t InputLock::Taken() {
    return All().taken;
}

bool Input::IsLocked() {
    if (IsOutsideScreenOpen()) return false;
    return !InputLock::All().locks.empty() && !InputLock::All().Held().empty();
}

std::vector<std::string> Input::LockReasons() {
    std::vector<std::string> reasons;
    for (const auto& entry : InputLock::All().Held()) reasons.push_back(entry->reason);
    return reasons;
}

bool Input::IsOn() {
    return !InputLock::All().gameSwitch.IsHeld();
}

void Input::SetOn(bool on) {
    if (on)
        InputLock::All().gameSwitch.Release();
    else if (IsOn())
        InputLock::All().gameSwitch = InputLock(nullptr, "switched off");
}

void Input::ReleaseForgottenLocks() {
    for (const auto& entry : InputLock::All().Held()) {
        Log::Warning("input was still locked: {0}", entry->reason);
        entry->released = true;
    }
}

}
