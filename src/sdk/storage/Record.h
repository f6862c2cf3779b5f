#pragma once
// Everything that the headers in records/ are made of. A record says one line a field: its key in the save, which is
// also the member's name, spelling included. The order of the lines is the order in the save.
#include <memory>

#include "sdk/storage/Saved.h"
#include "sdk/storage/StorageBase.h"
#include "sdk/storage/StorageDictionary.h"
#include "sdk/storage/StorageList.h"

namespace Sdk {

// A record inside a record. It is made together with its holder and never replaced, so references to it stay good as
// long as the holder lives.
template <class T>
class Record {
public:
    explicit Record(const char* key) : record(new T(), Delete) { Platform::NoteField(key, this); }
    Record(const Record&) = delete;
    Record& operator=(const Record&) = delete;

    T* operator->() const { return static_cast<T*>(record.get()); }
    T& operator*() const { return *operator->(); }

private:
    friend struct Platform::FieldTypeOf<Record>;
    static void Delete(void* record) { delete static_cast<T*>(record); }

    // The pointer is untyped because the roots have a hundred of these, and most sources include a root.
    std::unique_ptr<void, void (*)(void*)> record;
};

}

namespace Platform {

template <class T>
struct FieldTypeOf<Sdk::Record<T>> {
    using Record = Sdk::Record<T>;
    static constexpr FieldType Make() {
        return {.kind = FieldKind::Maybe,
                .size = sizeof(Record),
                .element = &fieldType<T>,
                .clear = [](void* holder) { static_cast<Record*>(holder)->record.reset(); },
                .target = [](void* holder) { return static_cast<Record*>(holder)->record.get(); },
                .make =
                    [](void* holder) {
                        auto& record = static_cast<Record*>(holder)->record;
                        record.reset(new T());
                        return record.get();
                    }};
    }
};

}
