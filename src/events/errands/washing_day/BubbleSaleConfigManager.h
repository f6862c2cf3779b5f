#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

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

    void Check(Game::SheetCheck& check) {
        check.HasRows(BubbleSaleConfigList);
        check.Sorted(BubbleSaleConfigList, &BubbleSaleConfig::Price);
        check.Each(BubbleSaleConfigList, &BubbleSaleConfig::SalePercent, "cheaper than before",
                   [](int percent) { return percent <= 100; });
    }
};

}
