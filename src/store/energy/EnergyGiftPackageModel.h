#pragma once
// Energy packs for money, offered when the player declines a refill. A sale runs for some minutes and is followed by a
// short pause; after a purchase, or after the day's last sale, comes a long one. The first row of the table has the
// times.
#include <cstdint>
#include <string>

#include "framework/Game.h"
#include "framework/Manager.h"

namespace Config {
struct TableShop;
}
namespace Sdk {
class StorageEnergyPackage;
}

namespace Game {

class EnergyGiftPackageModel : public Manager<EnergyGiftPackageModel> {
public:
    static StorageEnergyPackage& Storage();
    bool isUnlock() const;

    bool CanShow();                      // opens the pop-up if it is due, and counts that
    bool IsCanShow() const;              // whether a sale is running
    int64_t GetPackageLeftTime() const;  // milliseconds
    std::string GetPackageLeftTimeString() const;

    static bool CanGrant(const Config::TableShop& shop);
    void PurchaseSuccess(const Config::TableShop& shop);
};

}
