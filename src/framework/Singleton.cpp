#include "framework/Singleton.h"

#include <utility>
#include <vector>

namespace Framework {

namespace {
std::vector<std::function<void()>> ends;
}

std::recursive_mutex& Singletons::Lock() {
    static std::recursive_mutex lock;
    return lock;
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
