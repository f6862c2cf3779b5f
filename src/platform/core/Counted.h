#pragma once
// Shared ownership for the insides of Callback and Value. It takes far less time to compile than std::shared_ptr, which
// matters there because every lambda and every payload brings a class of its own.
#include <atomic>
#include <utility>

namespace Platform::Detail {

struct Counted {
    virtual ~Counted();
    std::atomic<int> users{1};
};

class CountedPointer {
public:
    CountedPointer() = default;
    explicit CountedPointer(Counted* made) : target(made) {}
    CountedPointer(const CountedPointer& other) : target(other.target) {
        if (target) target->users.fetch_add(1, std::memory_order_relaxed);
    }
    CountedPointer(CountedPointer&& other) noexcept : target(std::exchange(other.target, nullptr)) {}
    CountedPointer& operator=(CountedPointer other) noexcept { return std::swap(target, other.target), *this; }
    ~CountedPointer() {
        if (target) Release();
    }
    Counted* Get() const { return target; }

private:
    void Release();
    Counted* target = nullptr;
};

}
