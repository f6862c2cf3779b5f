#pragma once
// Shows a dollar price in the device's currency by a fixed table of rates. Prices of products come from the store
// itself.
#include <string>

#include "framework/Game.h"

namespace Platform {
struct StoreProduct;
}

namespace Game {

class IAPUtils {
public:
    static inline std::string DeviceCurrencyCode = "USD", DeviceCurrencySymbol = "US$";
    static inline bool Has_Inited = false;  // the currency is the store's

    static void TakeCurrency(const StoreProduct& product);
    static double GetLocalizedPrice(double priceInUSD);
    static std::string GetLocalizedPriceString(double priceInUSD);
};

}
