#include "framework/Feature.h"

#include "framework/Replaceable.h"
#include "platform/SceneTest.h"
#include "platform/data/JsonValue.h"

using namespace Game;

namespace {

class FeatureTest : public SceneTest {
protected:
    Feature& feature = Feature::Create("Piggy");
};

std::string startUpSteps;

template <char letter>
struct LetterSystem : SubSystem, IInitable {
    void Init() override { startUpSteps += letter; }
};

TEST_F(FeatureTest, StartUpFollowsTheEnumsAndNotTheFeatureList) {
    startUpSteps.clear();
    feature.OnInitManager(ManagerStep::Pools, [](bool) { startUpSteps += 'h'; });
    feature.OnInitManager(ManagerStep::Ads, [](bool) { startUpSteps += 'g'; });
    feature.OnLoad(LoadStep::Coupon, [] { startUpSteps += '!'; });
    feature.OnLoad(LoadStep::Orders, [] { startUpSteps += 'f'; });
    feature.OnLoad(LoadStep::Locale, [] { startUpSteps += 'e'; });
    feature.OnInit([] { startUpSteps += 'd'; });
    feature.SubSystem<LetterSystem<'c'>>(SubSystemOrder::SDKManagerPack);
    feature.SubSystem<LetterSystem<'b'>>();
    feature.SubSystem<LetterSystem<'a'>>(SubSystemOrder::UserData);
    MyGame::Instance().Init();
    MyGame::Instance().Load(LoadStep::Locale, LoadStep::Orders);
    MyGame::Instance().InitManager(true);
    EXPECT_EQ(startUpSteps, "abcdefgh");
}

struct Discount : Replaceable<Discount> {
    virtual int Percent() const { return 0; }
};
struct SummerDiscount : Discount {
    int Percent() const override { return 20; }
};
struct IconRow {
    int order;
    char name;
};

TEST_F(FeatureTest, RowsAreSortedAndEndWithTheRunLikeAnswers) {
    for (IconRow row : {IconRow{2, 'b'}, {1, 'a'}, {2, 'c'}}) feature.Add(row);
    feature.Provide<SummerDiscount>();
    EXPECT_EQ(Errors(), 0u);
    std::string names;
    for (const IconRow& row : Registry<IconRow>::All()) names += row.name;
    EXPECT_EQ(names, "abc");
    EXPECT_EQ(Discount::Get().Percent(), 20);

    Singletons::EndRun();
    EXPECT_EQ(Registry<IconRow>::Find(&IconRow::name, 'a'), nullptr);
    EXPECT_EQ(Discount::Get().Percent(), 0);
}

TEST_F(FeatureTest, TwoAnswersToOneQuestionAreAnError) {
    feature.Provide<SummerDiscount>();
    feature.Provide<SummerDiscount>();
    EXPECT_EQ(Errors(), 1u);
}

TEST_F(FeatureTest, AnOptionParsesItsValueAndKeepsItsName) {
    int gems = 0;
    feature.Option(
        "fill", [&](int amount) { gems = amount; }, [&] { return gems; });
    feature.Option("fill", [] {});
    EXPECT_EQ(Errors(), 1u);
    ASSERT_EQ(Registry<OptionEntry>::All().size(), 1u);

    const OptionEntry& option = Registry<OptionEntry>::All()[0];
    EXPECT_EQ(option.category, "Piggy");
    EXPECT_EQ(option.kind, OptionEntry::Kind::Integer);
    option.set("12");
    EXPECT_THROW(option.set("12x"), ScriptFailure);
    EXPECT_EQ(option.get().As<int>(), 12);
}

}
