#include "common/random/Choice.h"

#include <gmock/gmock.h>

#include <set>

#include "ExpectError.h"
#include "platform/core/Log.h"

using namespace Game;

namespace {

// How often each result comes in many draws, in percent.
std::map<int, int> Shares(const std::function<int()>& draw) {
    constexpr int draws = 20'000;
    Log::SetEcho(Log::Level::Silent);  // empty lists are told at every draw
    std::map<int, int> counts;
    for (int i = 0; i < draws; ++i) ++counts[draw()];
    Log::SetEcho(Log::Level::Warning);
    for (auto& [result, count] : counts) count = (100 * count + draws / 2) / draws;
    return counts;
}

TEST(ChoiceTest, EachDrawKeepsItsOwnOdds) {
    ExpectError("权值范围计算错误");
    using Draw = int (*)(const std::vector<int>&);
    const struct {
        Draw draw;
        std::vector<int> weights;
        std::map<int, int> shares;  // in percent, within 2
    } cases[] = {
        {CommonUtils::RandomIndexByWeight, {1, 1}, {{0, 100}}},
        {CommonUtils::RandomIndexByWeight, {1, 2, 3}, {{0, 20}, {1, 40}, {2, 40}}},
        {CommonUtils::RandomIndexByWeight, {0, 1}, {{1, 100}}},
        {CommonUtils::RandomIndexByWeight, {}, {{-1, 100}}},
        {CommonUtils::RandomIndexByWeightZero, {0, 5}, {{1, 100}}},
        {CommonUtils::GetRandomWithPower, {3, 2}, {{0, 80}, {1, 20}}},
        {CommonUtils::GetRandomWithPower, {0, 0}, {{0, 100}}},
        {CommonUtils::GetRandomWithPower, {}, {{-1, 100}}},
        {ExtendMethods::GetRandomWithPower, {1, 1}, {{0, 50}, {1, 50}}},
        {ExtendMethods::GetRandomWithPower, {0, 4}, {{1, 100}}},
        {ExtendMethods::GetRandomWithPower, {0, 0}, {{-1, 100}}},
        {IListExtensions::RandomIndexByWeight, {1, 0, 3}, {{0, 25}, {2, 75}}},
        {IListExtensions::RandomIndexByWeight, {2'000'000'000, 0, 2'000'000'000}, {{0, 50}, {2, 50}}},
        {IListExtensions::RandomIndexByWeight, {0, 0}, {{-1, 100}}},
    };
    for (size_t i = 0; i < std::size(cases); ++i) {
        auto shares = Shares([&] { return cases[i].draw(cases[i].weights); });
        ASSERT_EQ(shares.size(), cases[i].shares.size()) << "case " << i;
        for (auto [index, share] : cases[i].shares)
            EXPECT_NEAR(shares[index], share, 2) << "case " << i << ", index " << index;
    }
}

TEST(ChoiceTest, BoxesHoldRoundNumbersOrFewerThanTheMostAndBothEndsOfTheirRange) {
    auto results = [](int min, int max) {
        std::set<int> all;
        for (int i = 0; i < 1000; ++i) all.insert(CommonUtils::GetRandomBoxNum(min, max));
        return all;
    };
    for (int min : {1, 3, 9, 21})
        for (int max = min; max < 60; ++max) {
            const std::set<int> all = results(min, max);
            const auto [least, most] = CommonUtils::GetBoxRange(min, max);
            EXPECT_EQ(std::pair(*all.begin(), *all.rbegin()), std::pair(least, most)) << min << "~" << max;
        }
    EXPECT_THAT(results(1, 5), testing::ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(results(8, 30), testing::ElementsAre(10, 15, 20, 25, 30));
    EXPECT_THAT(results(21, 24), testing::ElementsAre(21));
}

TEST(ChoiceTest, PicksComeFromTheList) {
    EXPECT_EQ(IListExtensions::RandomPickOne(std::vector{4, 7}, 5), 7);
    EXPECT_EQ(IListExtensions::RandomPickOne(std::vector<int>()), 0);
    EXPECT_THAT(IListExtensions::GetRandomElements(std::vector{1, 2, 3}, 5), testing::UnorderedElementsAre(1, 2, 3));
    EXPECT_THAT(IListExtensions::GetRandomElements(std::vector{1, 2, 3}, 2), testing::SizeIs(2));
}

}
