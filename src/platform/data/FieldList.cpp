#include "platform/data/FieldList.h"

#include <cstring>
#include <utility>

#include "platform/core/Letters.h"
#include "platform/data/JsonValue.h"

namespace Platform {

// Collects the fields of the instance that FieldsOf is making.
struct FieldList::Maker {
    const char* record;
    size_t size;
    std::vector<FieldInfo>& fields;
};

namespace Detail {

constinit thread_local FieldList::Maker* fieldListMaker = nullptr;

void NoteField(const char* key, const void* place, const FieldType& type) {
    FieldList::Maker& maker = *fieldListMaker;
    const char* at = static_cast<const char*>(place);
    // Ignores fields of other records that are constructed along the way, in a default value or behind a pointer.
    if (at < maker.record || at >= maker.record + maker.size) return;
    size_t offset = static_cast<size_t>(at - maker.record);
    // The fields of a record inside this one reported before it; they belong to that record's own list.
    while (!maker.fields.empty() && maker.fields.back().offset >= offset) maker.fields.pop_back();
    maker.fields.push_back({key, '"' + std::string(key) + "\":", static_cast<uint32_t>(offset), &type});
}

}

FieldList::FieldList(size_t size, size_t alignment, void (*create)(void*), void (*destroy)(void*)) {
    void* record = ::operator new(size, std::align_val_t(alignment));
    Maker maker{static_cast<const char*>(record), size, fields};
    Maker* outer = std::exchange(Detail::fieldListMaker, &maker);
    create(record);
    Detail::fieldListMaker = outer;
    destroy(record);
    ::operator delete(record, std::align_val_t(alignment));
}

FieldList::~FieldList() = default;

const FieldInfo* FieldList::Find(std::string_view key, bool anyCase) const {
    size_t next = 0;
    return Find(key, anyCase, next);
}

const FieldInfo* FieldList::Find(std::string_view key, bool anyCase, size_t& next) const {
    size_t count = fields.size();
    for (size_t i = 0; i < count; ++i) {
        size_t at = next + i < count ? next + i : next + i - count;
        if (fields[at].key == key) {
            next = at + 1;
            return &fields[at];
        }
    }
    if (!anyCase) return nullptr;
    for (const FieldInfo& field : fields)
        if (EqualIgnoringCase(field.key, key)) return &field;
    return nullptr;
}

void ClearFields(void* value, const FieldType& type) {
    switch (type.kind) {
        case FieldKind::Text: static_cast<std::string*>(value)->clear(); break;
        case FieldKind::Json: *static_cast<JsonValue*>(value) = {}; break;
        case FieldKind::Record:
            for (const FieldInfo& field : type.fields()) ClearFields(field.In(value), *field.type);
            break;
        case FieldKind::List:
        case FieldKind::Map:
        case FieldKind::Maybe: type.clear(value); break;
        default: std::memset(value, 0, type.size);
    }
}

bool SameFields(const void* first, const void* second, const FieldType& type) {
    // The accessors serve both reading and writing, so they take non-const pointers.
    void* a = const_cast<void*>(first);
    void* b = const_cast<void*>(second);
    switch (type.kind) {
        case FieldKind::Single: return *static_cast<float*>(a) == *static_cast<float*>(b);
        case FieldKind::Double: return *static_cast<double*>(a) == *static_cast<double*>(b);
        case FieldKind::Text: return *static_cast<std::string*>(a) == *static_cast<std::string*>(b);
        case FieldKind::Json: return *static_cast<JsonValue*>(a) == *static_cast<JsonValue*>(b);
        case FieldKind::Record:
            for (const FieldInfo& field : type.fields())
                if (!SameFields(field.In(a), field.In(b), *field.type)) return false;
            return true;
        case FieldKind::List:
        case FieldKind::Map: {
            size_t count = type.count(a);
            if (count != type.count(b)) return false;
            for (size_t i = 0; i < count; ++i) {
                if (type.key && !SameFields(type.keyAt(a, i), type.keyAt(b, i), *type.key)) return false;
                if (!SameFields(type.at(a, i), type.at(b, i), *type.element)) return false;
            }
            return true;
        }
        case FieldKind::Maybe: {
            void* targetA = type.target(a);
            void* targetB = type.target(b);
            return targetA && targetB ? SameFields(targetA, targetB, *type.element) : targetA == targetB;
        }
        default: return std::memcmp(a, b, type.size) == 0;
    }
}

}
