#include <set>

#include "common/random/Shuffles.h"
#include "common/text/Parsing.h"
#include "common/time/Dates.h"
#include "common/tree/TreeSearch.h"
#include "common/tree/UIRectExtension.h"
#include "platform/SceneTest.h"

using namespace Game;

namespace {

using SmallHelpersTest = SceneTest;

TEST_F(SmallHelpersTest, DatesHaveTheirFormats) {
    constexpr int64_t july = 1'782'930'605'000;  // 1 July 2026, 18:30:05 UTC
    Clock::UseManual(july, "Europe/Berlin");
    const std::pair<std::string, std::string> cases[] = {
        {TimeUtils::GetDateByTimeStamp(july), "2026-07-01  20:30:05"},
        {TimeUtils::GetDateTimeString(TimeUtils::GetDateTime(0)), "1970-01-01  01:00:00"},
        {XUtility::GetTimeString(july), "2026-07-01 06:30:05 PM"},
        {TimeSpanExtensions::GetDateTimeString(-1), "1969/12/31 23:59:59"}};
    for (const auto& [found, expected] : cases) EXPECT_EQ(found, expected);
    EXPECT_EQ(CommonUtils::ConvertDateTimeToTimeStamp(CommonUtils::ConvertFromUnixTimestamp(july)), july);
}

TEST_F(SmallHelpersTest, TextsAreReadTolerantly) {
    using namespace StringExtension;
    const std::pair<const char*, int> whole[] = {{" -12 ", -12}, {"1,200", 1200}, {"12.00", 12},
                                                 {"12.5", 0},    {"7-", -7},      {"1e3", 0},
                                                 {"", 0},        {"-", 0},        {"2147483648", 0}};
    for (auto [text, number] : whole) EXPECT_EQ(ToInt(text), number) << text;
    EXPECT_EQ(ToByte("256"), 0);
    EXPECT_EQ(ToFloat("1e3"), 1000);
    EXPECT_EQ(ToDouble("(¤1,000.5)"), -1000.5);
    EXPECT_TRUE(ToBool(" TRUE ") && !ToBool("1"));
    EXPECT_EQ(HexToColor("FF000080"), (Color{1, 0, 0, 128 / 255.f}));
    EXPECT_FALSE(HexToColor("FF00"));

    StringUtils::PosAndRot pose;
    EXPECT_TRUE(StringUtils::ParsePosAndRot("1,2,3;0,90,0;60", pose));
    ExpectNear(pose.rotation * Vec3{0, 0, 1}, {1, 0, 0});
    EXPECT_FALSE(StringUtils::ParsePosAndRot("1,2,3;0,90,0", pose));
    EXPECT_EQ(pose.fov, 55);
    EXPECT_EQ(Errors(), 0u);
    EXPECT_EQ(StringUtils::StringToIntList("1,,3"), (std::vector{1, 0, 3}));
    EXPECT_EQ(StringUtils::StringToColor("zz"), Color());
    EXPECT_EQ(Errors(), 2u);
}

TEST_F(SmallHelpersTest, DrawsKeepTheirRanges) {
    Random::Shared().Seed(5);
    auto itself = [](auto weight) { return weight; };
    std::set<std::vector<int>> fairOrders;
    std::set<int> picked;
    for (int i = 0; i < 200; ++i) {
        EXPECT_THAT(CommonUtils::GenerateRandom(3, 4, 7), testing::UnorderedElementsAre(4, 5, 6));
        std::vector list{1, 2, 3};
        fairOrders.insert(ExtendMethods::Shuffle(list));
        list = {0, 1, 2, 3};
        IListExtensions::Shuffle(list, 1, 3);
        EXPECT_EQ(list, (std::vector{0, 2, 1, 3}));
        picked.insert(IListExtensions::WeightedSelectionIndex(std::vector{2, 0, 3}, 0, itself));
        picked.insert(10 + IListExtensions::WeightedSelectionIndex(std::vector{0.f, 0.2f, 0.3f}, 0, itself));
        picked.insert(20 + CommonUtils::RandomIndexByProbability({1, 0, 1}));
        picked.insert(CommonUtils::RandomOneByWeight(std::vector{0, 31, 32}, itself));
    }
    EXPECT_EQ(fairOrders.size(), 6u);
    EXPECT_EQ(picked, (std::set{0, 2, 11, 12, 20, 22, 31, 32}));
    EXPECT_THROW(CommonUtils::GenerateRandom(4, 0, 3), std::out_of_range);
    EXPECT_THROW(IListExtensions::WeightedSelection(std::vector{0}, 5, itself), std::invalid_argument);
}

TEST_F(SmallHelpersTest, NodesAreFoundAndPlaced) {
    Node &parent = *Node::Create("leaf", &root), &branch = *Node::Create("branch", &parent);
    Node &deep = *Node::Create("leaf", &branch), &near = *Node::Create("leaf", &parent);
    EXPECT_EQ(ViewObjectVisitor::FindChildren(parent, "leaf"), (std::vector{&deep, &near}));

    near.SetSize({20, 20});
    UIRectExtension::SetMargin(near, AnchorType::LEFT_TOP, {10, 20});
    ExpectNear(near.LocalPosition(), {-30, 20});
    UIRectExtension::SetAnchorWithMargin(near, AnchorType::RIGHT_BOTTOM, {5, 15});
    ExpectNear(near.LocalPosition(), {35, -25});
}

}
