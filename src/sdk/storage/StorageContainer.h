#pragma once
// What StorageList and StorageDictionary share: how they hold an element, and how they count a change.
#include <cstddef>
#include <memory>
#include <string>
#include <type_traits>

#include "sdk/storage/Changes.h"

namespace Sdk {

// Numbers, flags and texts are held as they are. Records are held by shared pointer: one may sit in two containers,
// and whoever still uses one that was taken out keeps it alive. Records are equal only when they are the same object.
template <class T>
using Element = std::conditional_t<std::is_arithmetic_v<T> || std::is_same_v<T, std::string>, T, std::shared_ptr<T>>;

class StorageContainer {
public:
    StorageContainer(const StorageContainer&) = delete;
    StorageContainer& operator=(const StorageContainer&) = delete;

    bool syncForce = false;        // a change of this container is saved with the next frame
    bool syncForceRemote = false;  // a change of this container is uploaded as soon as that is allowed

    static void NoteDeleting();  // a log line at the debug level, as all of these

protected:
    StorageContainer() = default;

    void OnStorageChanged() {
        ++storageChanges.localVersion;
        if (syncForce) storageChanges.syncForce = true;
        if (syncForceRemote) storageChanges.syncForceRemote = true;
    }
    static void NoteReordering();
    static void ReportIndex(size_t index, size_t count);
    static void ReportKey(const char* problem);
};

}
