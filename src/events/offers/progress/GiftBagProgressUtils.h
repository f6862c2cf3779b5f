#pragma once
// What can be told from one saved run of the Growing Gift, and where its icons are.
#include <cstdint>
#include <string>

#include "game/economy/ResData.h"
#include "sdk/storage/records/PackEvents.h"

namespace Game {

class EventIcon;
class Game_GiftBagProgress;
class Game_GiftBagProgressAnim;

namespace GiftBagProgressUtils {

// Times are milliseconds, and never negative.
int64_t GetStartTime(const StorageGiftBagProgress& storage);  // until the start
int64_t GetLeftTime(const StorageGiftBagProgress& storage);
std::string GetLeftTimeText(const StorageGiftBagProgress& storage);
bool IsTimeOut(const StorageGiftBagProgress& storage);
bool IsActive(const StorageGiftBagProgress& storage);

// These return null while there is no such icon.
EventIcon* GetAuxItem();
Game_GiftBagProgress* GetTaskEntrance();
Game_GiftBagProgressAnim* GetMergeBubble();

}

}
