#include "plugins/ads/AdDispatcher.h"

#include <gtest/gtest.h>

using namespace Bridgekit;

TEST(AdDispatcherTest, ChoosesByRevenueUnderTheSplitter) {
    struct Offer {
        const char* plugin;
        double revenue;
        int weight = 0;
    };
    constexpr int none = -1;
    constexpr AdDispatcher::Choice off{.ecpmFloor = 1}, waits{.ecpmFloor = 1, .uaSplitterEnabled = true},
        competes{.ecpmFloor = 1, .uaBidding = true, .uaSplitterEnabled = true};
    const struct {
        const char* what;
        std::vector<Offer> offers;
        AdDispatcher::Choice choice;
        int chosen;
        size_t left;
    } cases[] = {
        {"nothing is loaded", {}, competes, none, 0},
        {"the higher revenue wins", {{"MAX", 2}, {"MAX", 3}}, off, 1, 1},
        {"the weight breaks a tie", {{"MAX", 2, 1}, {"MAX", 2, 3}}, off, 1, 1},
        {"all are below the floor", {{"MAX", 0.9}, {"UA", 0.5}}, competes, none, 2},
        {"the floor itself is enough", {{"MAX", 1}}, off, 0, 0},
        {"in-house competes and wins", {{"MAX", 2}, {"UA", 5}}, competes, 1, 1},
        {"in-house competes and loses", {{"MAX", 6}, {"UA", 5}}, competes, 0, 1},
        {"in-house gives way", {{"UA", 5}, {"UA", 4}, {"MAX", 2}}, waits, 2, 2},
        {"in-house fills in", {{"UA", 5}, {"MAX", 0.5}}, waits, 0, 1},
        {"in-house is switched off", {{"UA", 5}, {"MAX", 0.5}}, off, none, 2},
        {"the draw alone is not enough", {{"UA", 5}}, {.uaBidding = true}, none, 1},
        {"the first unit may stay", {{"MAX", 2}}, {.removeOriginAdsUnit = false}, 0, 1},
        {"a later unit never stays", {{"UA", 5}, {"MAX", 2}}, {.removeOriginAdsUnit = false}, 1, 1},
    };
    for (const auto& test : cases) {
        std::vector<AdsUnitPtr> units;
        for (const Offer& offer : test.offers)
            units.push_back(std::make_shared<AdsUnitDefine>(
                AdsUnitDefine{.m_PluginName = offer.plugin, .m_EcpmFloor = offer.revenue, .m_Weight = offer.weight}));
        const AdsUnitPtr expected = test.chosen == none ? nullptr : units[test.chosen];
        EXPECT_EQ(AdDispatcher::PickAdsUnitDefine(units, test.choice), expected) << test.what;
        EXPECT_EQ(units.size(), test.left) << test.what;
    }
}
