#pragma once
// Every change of the saved player counts here, and nothing else happens at that moment: the storage manager looks at
// the counter once a frame and saves later.
#include <cstdint>

namespace Sdk {

struct StorageChanges {
    uint64_t localVersion = 0;     // grows by one with each change
    bool syncForce = false;        // save with the next frame
    bool syncForceRemote = false;  // upload as soon as that is allowed
};
inline constinit StorageChanges storageChanges;

}
