#include "events/kit/score/EnergyMeter.h"

#include <algorithm>

#include "game/merge/model/BoardHooks.h"

namespace Game {

bool EnergyMeter::Fill(const EnergyTap& tap) {
    return Fill(1 << tap.doublings);
}

bool EnergyMeter::Fill(int points) {
    filled += points;
    if (price < 1 || filled < price) return false;
    filled = surplus == Surplus::Kept ? filled - price : 0;
    return true;
}

int EnergyMeter::PriceAfter(int filledBars, const std::vector<int>& limits, const std::vector<int>& prices) {
    int price = 0;
    for (size_t i = 0; i < prices.size(); ++i)
        if (i == 0 || (i < limits.size() && limits[i] <= filledBars)) price = prices[i];
    return price;
}

bool EnergyMeter::DropFreePrices(std::vector<int>& limits, std::vector<int>& prices) {
    auto costs = [](int price) { return price > 0; };
    if (std::ranges::all_of(prices, costs) || std::ranges::none_of(prices, costs)) return false;
    for (size_t i = prices.size(); i-- > 0;) {
        if (costs(prices[i])) continue;
        const auto place = static_cast<std::ptrdiff_t>(i);
        prices.erase(prices.begin() + place);
        if (i < limits.size()) limits.erase(limits.begin() + place);
    }
    return true;
}

}
