#include "store/purchases/PurchaseLedger.h"

#include "framework/Game.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"

namespace Game::PurchaseLedger {

namespace {

// An entry matters only until its purchase is confirmed and fulfilled.
constexpr size_t mostEntries = 200;

StorageDictionary<std::string, int>& Entries() {
    return SavedHome().shopData->transactions;
}

}

bool HasReached(const std::string& transactionId, Stage stage) {
    return Entries().Get(transactionId) >= static_cast<int>(stage);
}

bool WasGrantedIn(const JsonValue& save, const std::string& transactionId) {
    const JsonValue& stage = save["StorageHome"]["shopData"]["transactions"][transactionId];
    return stage.As<int>() >= static_cast<int>(Stage::Granted);
}

bool Advance(const std::string& transactionId, Stage stage) {
    if (HasReached(transactionId, stage)) return false;
    Entries().Set(transactionId, static_cast<int>(stage));
    if (Entries().Count() > mostEntries) Entries().Remove(std::string(Entries().begin()->key));
    return true;
}

}
