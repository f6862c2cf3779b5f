#pragma once
// Short names for the sources of this folder. No header includes this file.
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

inline StorageCommon& Common() {
    return StorageManager::GetStorage<StorageCommon>();
}

}
