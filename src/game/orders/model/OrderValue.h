#pragma once
#include "framework/Game.h"

namespace Sdk {
class StorageOrderItem;
}

namespace Game::CommonUtils {

// What races, scores and cards make of an order. Null counts nothing.
int GetTaskValue(const StorageOrderItem* taskItem);  // its coins, or else the prices of what it asks for
int GetTaskGetDifficulty(const StorageOrderItem* taskItem);

}
