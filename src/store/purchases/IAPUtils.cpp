#include "store/purchases/IAPUtils.h"

#include "framework/Singleton.h"
#include "platform/core/Log.h"
#include "platform/device/Billing.h"

namespace Game {

namespace {

struct ExchangeRate {
    std::string_view currency;
    double perDollar;
};
constexpr ExchangeRate ExchangeRateTable[] = {{"USD", 1},       {"EUR", 0.749625187}, {"GBP", 0.639617691},
                                              {"CAD", 1.03},    {"AUD", 1.09},        {"JPY", 97.473763118},
                                              {"NZD", 1.24},    {"CHF", 0.925},       {"ZAR", 9.98},
                                              {"BRL", 2.32},    {"INR", 61.4},        {"MXN", 12.8},
                                              {"CYP", 0.439},   {"CZK", 19.4},        {"DKK", 5.59},
                                              {"EEK", 11.73},   {"HUF", 224},         {"LTL", 2.588},
                                              {"LVL", 0.527},   {"MTL", 0.322},       {"PLN", 3.16},
                                              {"SEK", 6.51},    {"SIT", 179.6},       {"SKK", 22.58},
                                              {"NOK", 5.92},    {"BGN", 1.466},       {"HRK", 5.65},
                                              {"RON", 3.33},    {"RUB", 32.9},        {"TRY", 1.94},
                                              {"CNY", 6.12},    {"HKD", 7.755},       {"IDR", 10505.397301349},
                                              {"KRW", 1114},    {"MYR", 3.28},        {"PHP", 43.7},
                                              {"SGD", 1.27},    {"THB", 31.3},        {"DZD", 119},
                                              {"AED", 3.673},   {"EGP", 16.1},        {"PKR", 155},
                                              {"PYG", 6450},    {"BOB", 6.91},        {"COP", 3380},
                                              {"CRC", 575},     {"GEL", 2.92},        {"KZT", 385},
                                              {"GHS", 5.5},     {"QAR", 3.64},        {"KES", 102},
                                              {"LBP", 1507.5},  {"BDT", 84.8},        {"PEN", 3.36},
                                              {"MMK", 1510},    {"MAD", 9.62},        {"NGN", 362},
                                              {"RSD", 106},     {"SAR", 3.75},        {"LKR", 181},
                                              {"TWD", 30.5},    {"TZS", 2300},        {"UAH", 24.5},
                                              {"IQD", 1190},    {"ILS", 3.5},         {"JOD", 0.71},
                                              {"VND", 23172.5}, {"CLP", 740},         {"MOP", 8.06}};

}

// The symbol is what remains of the store's price text without the number.
void IAPUtils::TakeCurrency(const StoreProduct& product) {
    std::string symbol = product.localizedPriceString;
    constexpr auto digits = "0123456789";
    if (size_t at = symbol.find_first_of(digits); at != symbol.npos)
        symbol.erase(at, symbol.find_last_of(digits) + 1 - at);
    symbol.erase(0, symbol.find_first_not_of(" \t"));
    symbol.erase(symbol.find_last_not_of(" \t") + 1);
    DeviceCurrencyCode = product.isoCurrencyCode;
    DeviceCurrencySymbol = std::move(symbol);
    Has_Inited = true;
    Singletons::AtEnd([] {
        DeviceCurrencyCode = "USD";
        DeviceCurrencySymbol = "US$";
        Has_Inited = false;
    });
}

double IAPUtils::GetLocalizedPrice(double priceInUSD) {
    for (const auto& [currency, perDollar] : ExchangeRateTable)
        if (currency == DeviceCurrencyCode) return priceInUSD * perDollar;
    Log::Warning("当前货币不存在于兑换表: currency : {0}", DeviceCurrencyCode);
    return priceInUSD;
}

std::string IAPUtils::GetLocalizedPriceString(double priceInUSD) {
    return DeviceCurrencySymbol + Format("{0:N2}", GetLocalizedPrice(priceInUSD));
}

}
