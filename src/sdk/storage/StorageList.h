#pragma once
// A saved list. Each changing operation counts one change, however many elements it touches.
//
//   for (const auto& order : orders) ...           the body must not change the list; else walk orders.Copy()
//   orders[0]->slot                                 an index outside the list gives none (0, "", null) and a log line
#include <algorithm>
#include <string>
#include <vector>

#include "platform/data/FieldList.h"
#include "sdk/storage/StorageContainer.h"

namespace Sdk {

template <class T>
class StorageList : public StorageContainer {
public:
    using Item = Element<T>;
    explicit StorageList(const char* key);

    size_t Count() const { return items.size(); }
    bool IsEmpty() const { return items.empty(); }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
    const Item& operator[](size_t index) const {
        static const Item none{};
        if (index < items.size()) return items[index];
        ReportIndex(index, items.size());
        return none;
    }
    // The position of the first equal element, or -1.
    int IndexOf(const Item& item) const {
        auto found = std::find(items.begin(), items.end(), item);
        return found == items.end() ? -1 : static_cast<int>(found - items.begin());
    }
    bool Contains(const Item& item) const { return IndexOf(item) >= 0; }
    std::vector<Item> Copy() const { return items; }

    void Add(Item item) {
        items.push_back(std::move(item));
        OnStorageChanged();
    }
    template <class Range>
    void AddRange(const Range& range) {
        InsertRange(items.size(), range);
    }
    void Insert(size_t index, Item item) {
        if (index > items.size()) return ReportIndex(index, items.size());
        items.insert(At(index), std::move(item));
        OnStorageChanged();
    }
    template <class Range>
    void InsertRange(size_t index, const Range& range) {
        if (index > items.size()) return ReportIndex(index, items.size());
        std::vector<Item> added(range.begin(), range.end());  // the range may be this list
        items.insert(At(index), added.begin(), added.end());
        OnStorageChanged();
    }
    // Counts only when the new element differs from the old one.
    void Set(size_t index, Item item) {
        if (index >= items.size()) return ReportIndex(index, items.size());
        if (items[index] == item) return;
        items[index] = std::move(item);
        OnStorageChanged();
    }

    // These two count also when nothing was removed.
    bool Remove(const Item& item) {
        NoteDeleting();
        OnStorageChanged();
        int index = IndexOf(item);
        if (index >= 0) items.erase(At(static_cast<size_t>(index)));
        return index >= 0;
    }
    template <class Test>
    size_t RemoveAll(Test test) {
        NoteDeleting();
        OnStorageChanged();
        return std::erase_if(items, test);
    }
    void RemoveAt(size_t index) { RemoveRange(index, 1); }
    void RemoveRange(size_t index, size_t count) {
        if (index > items.size() || count > items.size() - index) return ReportIndex(index + count, items.size());
        NoteDeleting();
        items.erase(At(index), At(index + count));
        OnStorageChanged();
    }
    void Clear() {
        NoteDeleting();
        items.clear();
        OnStorageChanged();
    }

    void Reverse() {
        NoteReordering();
        std::reverse(items.begin(), items.end());
        OnStorageChanged();
    }
    // `less` tells whether its first argument belongs before its second; equal elements keep their order.
    template <class Less>
    void Sort(Less less) {
        NoteReordering();
        std::stable_sort(items.begin(), items.end(), less);
        OnStorageChanged();
    }

private:
    auto At(size_t index) { return items.begin() + static_cast<std::ptrdiff_t>(index); }
    std::vector<Item> items;
};

template <class T>
StorageList<T>::StorageList(const char* key) {
    Platform::NoteField<std::vector<Item>>(key, &items);
}

// The constructor brings the code that reads and writes the list. For the usual kinds it is compiled only once.
extern template StorageList<int>::StorageList(const char*);
extern template StorageList<std::string>::StorageList(const char*);

}
