#pragma once
// A plain object that exists once and is reached from anywhere. Its first use makes it, from whatever thread; it lives
// until the run ends. Tests begin a new run with new ones.
//
//   class RedPointManager : public Singleton<RedPointManager> { ... };
//   RedPointManager::Instance().Init();
#include <atomic>
#include <functional>
#include <mutex>

#include "platform/core/Object.h"

namespace Framework {

// All singletons of this run, for their common end.
class Singletons {
public:
    static std::recursive_mutex& Lock();
    static void AtEnd(std::function<void()> forget);
    static void EndRun();  // the youngest first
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
