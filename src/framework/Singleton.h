#pragma once
// A plain singleton. It is created on first use, from any thread, and destroyed when the run ends, which is also after
// every test. Keep state in one of these, never in a static variable.
//
//   class RedPointManager : public Singleton<RedPointManager> { ... };
//   RedPointManager::Instance().Init();
#include <atomic>
#include <functional>
#include <mutex>

#include "platform/core/Object.h"

namespace Framework {

// Keeps track of the singletons of this run, to destroy them together.
class Singletons {
public:
    static std::recursive_mutex& Lock();
    static void AtEnd(std::function<void()> forget);
    static void EndRun();  // destroys the youngest first
};

template <class T>
class Singleton : public Platform::Object {
public:
    static T& Instance() {
        T* known = instance.load(std::memory_order_acquire);
        return known ? *known : Make();
    }

private:
    static T& Make() {
        std::lock_guard guard(Singletons::Lock());
        if (!instance) {
            T* made = new T;
            instance.store(made, std::memory_order_release);
            Singletons::AtEnd([made] {
                instance = nullptr;
                delete made;
            });
        }
        return *instance;
    }
    static inline std::atomic<T*> instance{nullptr};
};

}
