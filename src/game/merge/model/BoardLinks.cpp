#include "game/merge/model/BoardLinks.h"

#include "game/economy/EnergyTorrentModel.h"

namespace Game {

BoardLinks::BoardLinks()
    : rowsScrolled([](MergeBoardEnum) { return 0; }),
      energyMultiplier([] { return EnergyTorrentModel::Instance().GetMultiply(); }),
      isOrderItemWanted([](int) { return false; }),
      isOrderItemReady([](int) { return false; }),
      orderNeeds([] { return OrderedMap<int, int>(); }),
      isOrderFinished([](int) { return false; }),
      createOrderForNewItem([](int) { return Value(); }),
      isDollEventOpen([] { return false; }),
      isEnergyDoubled([] { return false; }),
      bubbleDiscount([](int) { return 0; }),
      videoBubbleMade([](int) {}) {}

}
