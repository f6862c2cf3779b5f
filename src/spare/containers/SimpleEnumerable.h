#pragma once
#include <span>
#include <stdexcept>
#include <vector>

namespace Game {

// A read-only view of a list, an array or a bare count, whose entries are default values. It does not own its source.
template <class T>
class SimpleEnumerable {
public:
    void SetData(const std::vector<T>* source) { list = source, array = {}, size = 0; }
    void SetData(std::span<const T> source) { list = nullptr, array = source, size = static_cast<int>(source.size()); }
    void SetData(int count) { list = nullptr, array = {}, size = count; }

    int Count() const { return list ? static_cast<int>(list->size()) : size; }
    T operator[](int position) const {
        if (position < 0 || position >= Count()) throw std::out_of_range("The index is out of range.");
        auto at = static_cast<size_t>(position);
        return list ? (*list)[at] : array.empty() ? T() : array[at];
    }

private:
    const std::vector<T>* list = nullptr;
    std::span<const T> array;
    int size = 0;
};

}
