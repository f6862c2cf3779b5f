#pragma once
#include "store/window/UIStoreBaseItem.h"

namespace Game {

namespace Ad {
struct EnergyShop;
}

// A row of the energy shelf. It can be bought a few times a day, and each purchase raises the price.
class UIStoreEnergyItem : public UIStoreBaseItem {
public:
    static bool CanSell(const Ad::EnergyShop& row);  // logs a row that is broken

    UIStoreItemType ItemType() const override { return UIStoreItemType::Energy; }
    void InitItem(const Ad::EnergyShop& row);
    void Refresh() override;

private:
    void PrivateAwake() override;
    bool CostsGems() const;
    bool IsSoldOut() const;
    int Cost() const;
    void OnBtnBuy();

    const Ad::EnergyShop* offer = nullptr;
};

}
