#pragma once
// Putting items into the bag of the main board, and buying room in it.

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

// Moves the item in the cell into the bag. With any result but Stored nothing has changed.
enum class Stowed { Stored, NoItem, SurpriseBox, StillOpening, BagFull };
Stowed PutIntoBag(int cell);

}
}
