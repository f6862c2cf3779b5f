#pragma once
// Short names for the sources of this folder. No header includes this file.
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"

namespace Game {

inline Sdk::StorageHome& Home() {
    return Sdk::StorageManager::GetStorage<Sdk::StorageHome>();
}

}
