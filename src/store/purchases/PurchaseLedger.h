#pragma once
// Remembers how far each store transaction has changed the player. It lies in the player's save, so an entry and the
// goods it stands for reach the disk together or not at all. This makes every step of a purchase safe to repeat.
#include <string>

namespace Platform {
class JsonValue;
}

namespace Game::PurchaseLedger {

enum class Stage : int { None, Counted, Granted };  // Counted: it is in the revenue counters

bool HasReached(const std::string& transactionId, Stage stage);
bool WasGrantedIn(const Platform::JsonValue& save, const std::string& transactionId);  // in another copy of the save
bool Advance(const std::string& transactionId, Stage stage);  // false when it was there already

}
