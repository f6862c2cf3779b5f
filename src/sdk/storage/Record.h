#pragma once
// Everything that the headers in records/ are made of. A record says one line a field: its key in the save, which is
// also the member's name, spelling included. The order of the lines is the order in the save.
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
    explicit Record(const char* key) : record(std::make_shared<T>()) {
        Platform::NoteField<std::shared_ptr<T>>(key, &record);
    }
    Record(const Record&) = delete;
    Record& operator=(const Record&) = delete;

    T* operator->() const { return record.get(); }
    T& operator*() const { return *record; }

private:
    std::shared_ptr<T> record;
};

}
