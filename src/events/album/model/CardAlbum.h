#pragma once
// Short names for the sources of the album. No header outside this family includes this file.
#include "events/album/model/CardCollectionConfigManager.h"
#include "sdk/storage/records/Cards.h"
#include "sdk/storage/records/Home.h"

namespace Game::CardAlbum {

inline StorageCardCollection& Album() {
    return *SavedHome().cardCollection;
}

inline const Config::CardCollectionConfigManager& Sheets() {
    return Config::CardCollectionConfigManager::Instance();
}

}
