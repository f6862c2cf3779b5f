#pragma once
#include "config/FeatureConfig.h"
#include "config/SheetRules.h"

namespace Config {

// The discount for the items up to one price.
struct BubbleSaleConfig {
    Field<int> Id{"Id"};
    Field<int> Price{"Price"};
    Field<int> SaleProbability{"SaleProbability"};  // in percent
    Field<int> SalePercent{"SalePercent"};          // what is left to pay; 0 is no discount
};

class BubbleSaleConfigManager : public FeatureConfig<BubbleSaleConfigManager> {
public:
    static constexpr const char* path = "Configs/BubbleSale/bubblesale";
    Table<BubbleSaleConfig> BubbleSaleConfigList{"bubblesaleconfig"};

    // A sale must never make a bubble dearer.
    bool DropBadRows() {
        return BubbleSaleConfigList.Keep([](const BubbleSaleConfig& row) { return row.SalePercent <= 100; }) &&
               KeepRising(BubbleSaleConfigList, &BubbleSaleConfig::Price);
    }
};

}
