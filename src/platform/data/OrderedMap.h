#pragma once
// The project's default map. It keeps insertion order, also through saving and loading, and replacing a value does not
// move it. Small maps use linear search; larger ones add a hash index.
//
//   for (auto& [key, value] : map) ...      walk a copy where the loop's body may change the map
//
// Pointers to values are valid until the next insertion or removal.
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/data/FieldType.h"

namespace Platform {

namespace Detail {
void ResetSlots(std::vector<uint32_t>& slots, size_t entryCount);  // makes enough empty slots for so many entries
void FillSlot(std::vector<uint32_t>& slots, size_t hash, size_t position);
}

template <class K, class V>
class OrderedMap {
public:
    struct Entry {
        K key;
        V value;
        bool operator==(const Entry&) const = default;
    };
    // Text keys are looked up without making a std::string.
    using Lookup = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> list) {
        for (const Entry& entry : list) (*this)[entry.key] = entry.value;
    }

    size_t Count() const { return entries.size(); }
    bool IsEmpty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    Entry& At(size_t index) { return entries[index]; }
    const Entry& At(size_t index) const { return entries[index]; }

    bool Has(Lookup key) const { return Search(key) != none; }
    V* Find(Lookup key) {
        size_t at = Search(key);
        return at == none ? nullptr : &entries[at].value;
    }
    const V* Find(Lookup key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    V Get(Lookup key, V fallback = {}) const {
        const V* value = Find(key);
        return value ? *value : fallback;
    }

    // Returns the value of that key, appending a default one if it is missing.
    V& operator[](Lookup key) {
        size_t at = Search(key);
        if (at != none) return entries[at].value;
        entries.push_back({K(key), V()});
        if (entries.size() > indexFrom) Index(entries.size() - 1);
        return entries.back().value;
    }
    // Returns false and changes nothing if the key exists.
    bool Add(Lookup key, V value) {
        if (Has(key)) return false;
        (*this)[key] = std::move(value);
        return true;
    }
    bool Remove(Lookup key) {
        size_t at = Search(key);
        if (at == none) return false;
        entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(at));
        Reindex();
        return true;
    }
    // Removes all entries that match the predicate and returns their count.
    template <class Test>
    size_t RemoveIf(Test test) {
        size_t count = std::erase_if(entries, [&](Entry& entry) { return test(entry.key, entry.value); });
        if (count) Reindex();
        return count;
    }
    void Clear() {
        entries.clear();
        slots.clear();
    }

    bool operator==(const OrderedMap& other) const { return entries == other.entries; }

private:
    static constexpr size_t none = SIZE_MAX;
    static constexpr size_t indexFrom = 12;

    static size_t Hash(Lookup key) {
        // Spreads whole numbers, whose standard hash is the number itself.
        return std::hash<std::remove_cvref_t<Lookup>>()(key) * 0x9E3779B97F4A7C15ull >> 20;
    }
    size_t Search(Lookup key) const {
        if (slots.empty()) {
            for (size_t i = 0; i < entries.size(); ++i)
                if (entries[i].key == key) return i;
            return none;
        }
        for (size_t slot = Hash(key) & (slots.size() - 1); slots[slot]; slot = (slot + 1) & (slots.size() - 1))
            if (entries[slots[slot] - 1].key == key) return slots[slot] - 1;
        return none;
    }
    void Index(size_t at) {
        if (entries.size() * 2 > slots.size()) return Reindex();
        Detail::FillSlot(slots, Hash(entries[at].key), at);
    }
    void Reindex() {
        if (entries.size() <= indexFrom) return slots.clear();
        Detail::ResetSlots(slots, entries.size());
        for (size_t i = 0; i < entries.size(); ++i) Detail::FillSlot(slots, Hash(entries[i].key), i);
    }

    std::vector<Entry> entries;
    std::vector<uint32_t> slots;  // positions plus one, found by hash; empty while the map is small
};

template <class K, class V>
struct FieldTypeOf<OrderedMap<K, V>> {
    using Map = OrderedMap<K, V>;
    static constexpr FieldType Make() {
        return {
            .kind = FieldKind::Map,
            .size = sizeof(Map),
            .element = &fieldType<V>,
            .key = &fieldType<K>,
            .count = [](const void* map) { return static_cast<const Map*>(map)->Count(); },
            .at = [](void* map, size_t i) -> void* { return &static_cast<Map*>(map)->At(i).value; },
            .keyAt = [](const void* map, size_t i) -> const void* { return &static_cast<const Map*>(map)->At(i).key; },
            .place = [](void* map, const void* key) -> void* {
                return &((*static_cast<Map*>(map))[*static_cast<const K*>(key)] = V());
            },
            .clear = [](void* map) { static_cast<Map*>(map)->Clear(); }};
    }
};

}
