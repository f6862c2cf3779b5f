#pragma once
// The fields of a record class in declaration order. FieldsOf<Record>() builds the list on first use by constructing
// one instance, whose fields report their key and offset. At all other times this costs a field's constructor one
// comparison.
#include <cstdint>
#include <new>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/FieldType.h"

namespace Platform {

struct FieldInfo {
    std::string_view key;
    std::string jsonKey;  // "key": with its quotes and colon, ready to be written
    uint32_t offset;
    const FieldType* type;

    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
};

class FieldList {
public:
    auto begin() const { return fields.begin(); }
    auto end() const { return fields.end(); }
    size_t Count() const { return fields.size(); }
    const FieldInfo& operator[](size_t index) const { return fields[index]; }

    // Returns the field with that key, or null. The search starts at `next` and advances it past the match, since data
    // usually arrives in field order. With `anyCase` an exact match still wins.
    const FieldInfo* Find(std::string_view key, bool anyCase = false) const;
    const FieldInfo* Find(std::string_view key, bool anyCase, size_t& next) const;

    // For FieldsOf.
    struct Maker;
    FieldList(size_t size, size_t alignment, void (*create)(void*), void (*destroy)(void*));
    ~FieldList();

private:
    std::vector<FieldInfo> fields;
};

namespace Detail {
extern constinit thread_local FieldList::Maker* fieldListMaker;
void NoteField(const char* key, const void* place, const FieldType& type);
}

// Field types call this in their constructor, once the value at `place` is complete.
template <class T>
inline void NoteField(const char* key, const T* place) {
    if (Detail::fieldListMaker) [[unlikely]]
        Detail::NoteField(key, place, fieldType<T>);
}

template <class Record>
const FieldList& FieldsOf() {
    static const FieldList list(
        sizeof(Record), alignof(Record), [](void* place) { new (place) Record(); },
        [](void* record) { static_cast<Record*>(record)->~Record(); });
    return list;
}

// Resets strings, containers and optionals to empty and numbers to 0, recursing into nested records.
void ClearFields(void* value, const FieldType& type);
bool SameFields(const void* a, const void* b, const FieldType& type);

template <class T>
void ClearFields(T& record) {
    ClearFields(&record, fieldType<T>);
}
template <class T>
bool SameFields(const T& a, const T& b) {
    return SameFields(&a, &b, fieldType<T>);
}

}
