#include "events/kit/score/EnergyMeter.h"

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

}
