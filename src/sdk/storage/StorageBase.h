#pragma once
// StorageBase is the base of every saved record. A record is a plain list of members; it lives in the tree below one of
// the five roots, or in a container that holds it by shared pointer. It is never copied and is equal only to itself.
#include <concepts>

#include "platform/data/FieldList.h"

namespace Sdk {

class StorageBase {
public:
    StorageBase(const StorageBase&) = delete;
    StorageBase& operator=(const StorageBase&) = delete;

    // Texts become empty, numbers 0 and flags false, whatever value they began with; lists and dictionaries are emptied
    // and records inside are cleared. Each counts as it would by hand. Nothing is replaced: references stay good.
    template <std::derived_from<StorageBase> T>
    static void Clear(T& record) {
        ClearFields(&record, Platform::FieldsOf<T>());
    }
    static void ClearFields(void* record, const Platform::FieldList& fields);

protected:
    StorageBase() = default;
};

}
