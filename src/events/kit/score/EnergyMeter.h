#pragma once
// The bar that earns a tool: a hammer, a spade, a brush. Energy spent on the board's producers moves it on, and when it
// is full it brings tools and begins again.
//
//   void HouseHunt::TryProduct(const EnergyTap& tap) {
//       if (CanPlay() && Meter().Fill(tap)) AddTools(...);
//   }
//   EnergyMeter HouseHunt::Meter() const { return {State().energyCost, PriceOfTools()}; }
#include <vector>

#include "events/kit/model/Progress.h"
#include "sdk/storage/Saved.h"

namespace Game {

struct EnergyTap;

class EnergyMeter {
public:
    enum class Surplus { Kept, Lost };  // what the last tap brought beyond a full bar

    // Without a price, 0 or less, the bar never fills.
    EnergyMeter(Saved<int>& filled, int price, Surplus surplus = Surplus::Kept)
        : filled(filled), price(price), surplus(surplus) {}

    // Returns whether this has filled the bar. One tap fills it once at most. It counts as one, whatever the producer
    // costs, and under an energy multiplier as two, four or eight.
    bool Fill(const EnergyTap& tap);
    bool Fill(int points);
    Progress State() const { return {.have = filled, .need = price}; }

    // A price may rise with the bars that were filled before: the last one counts whose limit has been reached.
    // The first one needs no limit.
    static int PriceAfter(int filledBars, const std::vector<int>& limits, const std::vector<int>& prices);

private:
    Saved<int>& filled;
    const int price;
    const Surplus surplus;
};

}
