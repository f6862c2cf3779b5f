#pragma once
// A plain singleton. It is created on first use, from any thread, and destroyed when the run ends, which is also after
// every test. Keep state in one of these, never in a static variable.
//
//   class RedPointManager : public Singleton<RedPointManager> { ... };
//   RedPointManager::Instance().Init();
//
// Every source that calls Instance() compiles the constructor and the destructor. A singleton that many folders use
// avoids this with an explicit instantiation, as UserData does.
#include <atomic>
#include <functional>

#include "platform/core/Object.h"

namespace Framework {

// Keeps track of the singletons of this run, to destroy them together.
class Singletons {
public:
    // Calls `create` under the lock unless `instance` is set by then. `destroy` gets the instance when the run ends.
    static void* Make(std::atomic<void*>& instance, void* (*create)(), void (*destroy)(void*));
    static void AtEnd(std::function<void()> forget);
    static void EndRun();  // destroys the youngest first
};

template <class T>
class Singleton : public Platform::Object {
public:
    static T& Instance() {
        void* known = instance.load(std::memory_order_acquire);
        return *static_cast<T*>(known ? known : Make());
    }

private:
    static void* Make();
    static inline std::atomic<void*> instance{nullptr};
};

template <class T>
void* Singleton<T>::Make() {
    return Singletons::Make(
        instance, []() -> void* { return new T; }, [](void* made) { delete static_cast<T*>(made); });
}

}
