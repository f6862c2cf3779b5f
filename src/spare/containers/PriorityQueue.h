#pragma once
#include <algorithm>
#include <functional>
#include <vector>

namespace Game {

// A heap with the smallest entry on top. An empty queue answers with a default value.
template <class T>
class PriorityQueue {
public:
    explicit PriorityQueue(size_t capacity = 0) { data.reserve(capacity); }

    int Count() const { return static_cast<int>(data.size()); }
    bool Contains(const T& value) const { return std::find(data.begin(), data.end(), value) != data.end(); }
    T Peek() const { return data.empty() ? T() : data.front(); }

    void Enqueue(T value) {
        data.push_back(std::move(value));
        std::push_heap(data.begin(), data.end(), std::greater<>());
    }
    T Dequeue() {
        if (data.empty()) return T();
        std::pop_heap(data.begin(), data.end(), std::greater<>());
        T top = std::move(data.back());
        data.pop_back();
        return top;
    }
    void Clear() { data.clear(); }

private:
    std::vector<T> data;
};

}
