#pragma once
// Buying room in the bags of the main board.

namespace Config {
struct TableBag;
}

namespace Game {

// The two stores of the bag window.
enum class BagType : int { Normal = 1, Building = 2 };

namespace BoardRules {

int BagCapacity(BagType bag);

// Returns the price of the next slot, or null if the bag cannot grow.
const Config::TableBag* NextBagSlot(BagType bag);

// Takes the price and adds the slot in one step. Returns false, and changes nothing, if the bag cannot grow or the
// player cannot pay.
bool BuyBagSlot(BagType bag);

}
}
