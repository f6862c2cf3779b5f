#pragma once
// A saved dictionary. It keeps the order in which its keys came, through saving and loading too. Each changing
// operation counts one change.
//
//   for (const auto& [key, value] : bag) ...        the body must not change the dictionary; else walk bag.Copy()
//   home.bag.Set(id, home.bag.Get(id) + 5);
//   home.soloRaces.GetOrAdd(key)->joinTime = now;
#include <cstdint>
#include <string>

#include "platform/data/FieldList.h"
#include "platform/data/OrderedMap.h"
#include "sdk/storage/StorageContainer.h"

namespace Sdk {

template <class K, class V>
class StorageDictionary : public StorageContainer {
public:
    using Value = Element<V>;
    using Map = Platform::OrderedMap<K, Value>;
    using Lookup = typename Map::Lookup;

    explicit StorageDictionary(const char* key, bool syncForce = false, bool syncForceRemote = false);

    size_t Count() const { return map.Count(); }
    bool IsEmpty() const { return map.IsEmpty(); }
    auto begin() const { return map.begin(); }
    auto end() const { return map.end(); }
    bool ContainsKey(Lookup key) const { return map.Has(key); }
    // A missing key gives none: 0, "", null, or what the caller prefers.
    Value Get(Lookup key, Value fallback = {}) const {
        const Value* value = map.Find(key);
        return value ? *value : std::move(fallback);
    }
    Map Copy() const { return map; }

    // Adds or replaces. Counts unless the key is there with an equal value.
    void Set(Lookup key, Value value) {
        Value* old = map.Find(key);
        if (old && *old == value) return;
        if (old)
            *old = std::move(value);
        else
            map.Add(key, std::move(value));
        OnStorageChanged();
    }
    // For a key that cannot be there yet; else an error is logged and nothing changes.
    void Add(Lookup key, Value value) {
        if (!TryAdd(key, std::move(value))) ReportKey("is already in the dictionary");
    }
    bool TryAdd(Lookup key, Value value) {
        if (!map.Add(key, std::move(value))) return false;
        OnStorageChanged();
        return true;
    }
    // The record of that key, made and added when it is missing.
    const Value& GetOrAdd(Lookup key) requires(!std::is_same_v<Value, V>) {
        if (const Value* value = map.Find(key); !value || !*value) Set(key, std::make_shared<V>());
        return *map.Find(key);
    }

    // Counts also when the key was not there.
    bool Remove(Lookup key) {
        NoteDeleting();
        OnStorageChanged();
        return map.Remove(key);
    }
    void Clear() {
        NoteDeleting();
        map.Clear();
        OnStorageChanged();
    }

private:
    Map map;
};

template <class K, class V>
StorageDictionary<K, V>::StorageDictionary(const char* key, bool syncForce, bool syncForceRemote) {
    this->syncForce = syncForce;
    this->syncForceRemote = syncForceRemote;
    Platform::NoteField<Map>(key, &map);
}

// The constructor brings the code that reads and writes the dictionary. For the usual kinds it is compiled only once.
extern template StorageDictionary<int, int>::StorageDictionary(const char*, bool, bool);
extern template StorageDictionary<int, bool>::StorageDictionary(const char*, bool, bool);
extern template StorageDictionary<std::string, int>::StorageDictionary(const char*, bool, bool);
extern template StorageDictionary<std::string, int64_t>::StorageDictionary(const char*, bool, bool);
extern template StorageDictionary<std::string, uint32_t>::StorageDictionary(const char*, bool, bool);
extern template StorageDictionary<std::string, bool>::StorageDictionary(const char*, bool, bool);
extern template StorageDictionary<std::string, std::string>::StorageDictionary(const char*, bool, bool);

}
