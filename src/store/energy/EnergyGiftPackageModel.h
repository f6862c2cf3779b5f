#pragma once
// Energy packs for money, offered when the player declines a refill. A sale runs for some minutes and is followed by a
// short pause; after a purchase, or after the day's last sale, comes a long one. The first row of the table has the
// times.
#include <cstdint>
#include <optional>
#include <string>

#include "framework/Manager.h"
#include "store/packs/PackSeller.h"

namespace Sdk {
class StorageEnergyPackage;
}

namespace Game {

class EnergyGiftPackageModel : public Manager<EnergyGiftPackageModel>, public PackSeller {
public:
    EnergyGiftPackageModel();
    static StorageEnergyPackage& Storage();
    bool isUnlock() const;

    bool CanShow();                      // opens the pop-up if it is due, and counts that
    bool IsCanShow() const;              // whether a sale is running
    int64_t GetPackageLeftTime() const;  // milliseconds
    std::string GetPackageLeftTimeString() const;

    std::optional<Deal> FindDeal(int shopId) const override;

private:
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;
};

}
