#include "framework/Singleton.h"

#include <mutex>
#include <utility>
#include <vector>

namespace Framework {

namespace {

std::vector<std::function<void()>> ends;

std::recursive_mutex& Lock() {
    static std::recursive_mutex lock;
    return lock;
}

}

void* Singletons::Make(std::atomic<void*>& instance, void* (*create)(), void (*destroy)(void*)) {
    std::lock_guard guard(Lock());
    if (!instance) {
        void* made = create();
        instance.store(made, std::memory_order_release);
        AtEnd([&instance, destroy, made] {
            instance = nullptr;
            destroy(made);
        });
    }
    return instance;
}

void Singletons::AtEnd(std::function<void()> forget) {
    std::lock_guard guard(Lock());
    ends.push_back(std::move(forget));
}

void Singletons::EndRun() {
    std::lock_guard guard(Lock());
    while (!ends.empty()) {
        auto forget = std::move(ends.back());
        ends.pop_back();
        forget();
    }
}

}
