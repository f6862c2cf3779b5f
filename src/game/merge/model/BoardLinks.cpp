#include "game/merge/model/BoardLinks.h"

#include "game/economy/EnergyTorrentModel.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"

namespace Game {

BoardLinks::BoardLinks()
    : rowsScrolled([](MergeBoardEnum) { return 0; }),
      playerLevel([] { return std::max<int>(StorageManager::GetStorage<StorageHome>().level, 1); }),
      energyMultiplier([] { return EnergyTorrentModel::Instance().GetMultiply(); }),
      isOrderItemWanted([](int) { return false; }),
      createOrderForNewItem([](int) { return Value(); }),
      bubbleDiscount([](int) { return 0; }) {}

}
