#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Game {

// Keeps up to `capacity` spare objects of one class. They come out as they went in, so the taker resets them.
template <class T>
class ClassObjectPool {
public:
    using Pointer = std::shared_ptr<T>;

    explicit ClassObjectPool(size_t capacity, std::function<Pointer()> createMethod = {})
        : capacity(capacity), createMethod(std::move(createMethod)) {}

    void Push(Pointer object) {
        if (pool.size() < capacity) pool.push_back(std::move(object));
    }
    // Returns the object pushed last, else a new one. Without a creation function it returns null then.
    Pointer Pop() {
        if (pool.empty()) return createMethod ? createMethod() : nullptr;
        Pointer object = std::move(pool.back());
        pool.pop_back();
        return object;
    }
    void Clear() { pool.clear(); }

private:
    size_t capacity;
    std::function<Pointer()> createMethod;
    std::vector<Pointer> pool;
};

}
