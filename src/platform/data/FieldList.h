#pragma once
// The fields of one record class in the order of their declaration. Nobody writes such a list: FieldsOf<Record>()
// makes one instance of the record when it is first asked, and each field reports its key and its place from its own
// constructor. At all other times a field's constructor pays one comparison for this.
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

    // The field of that name, or null. `next` is where the search begins and is moved behind the find: data usually
    // comes in the order of the fields. Without regard to letter case an exact name still wins.
    const FieldInfo* Find(std::string_view key, bool anyCase = false) const;
    const FieldInfo* Find(std::string_view key, bool anyCase, size_t& next) const;

    // For FieldsOf.
    struct Maker;
    FieldList(size_t size, size_t alignment, void (*create)(void*), void (*destroy)(void*));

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

// Texts become empty, numbers 0, containers empty, optional values none; records inside are cleared field by field.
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
