#include "decoration/room/view_config/AnimItemEffect.h"
#include "decoration/room/view_config/ParticleSystem.h"
#include "decoration/room/view_config/ParticleSystemVariantUtils.h"
#include "platform/SceneTest.h"
#include "platform/effects/Particles.h"

using namespace Game;

namespace {

class VariantsTest : public SceneTest {
protected:
    // Returns an effect instance with the particles at "Stars".
    static Node& Instance(const std::string& attributes = R"(burst="4" size="10")") {
        Node& root = *Node::Create("Fx", &Node::Root());
        Node::Create("Stars", &root)
            ->Attach<Particles>()
            ->SetEffect(ReadEffect("<effect><particles " + attributes + "/></effect>", {},
                                   [](int, const std::string& what) { ADD_FAILURE() << what; }));
        return root;
    }
    static ParticleSystem& System(Node& instance) { return *ParticleSystem::Of(instance.Find("Stars")); }
    static const Emitter& Last(Node& instance) {
        return instance.Child<Particles>("Stars").GetEffect()->emitters.back();
    }
    static bool Apply(Node& instance, const std::string& text) {
        JsonValue json;
        EXPECT_TRUE(ReadJson(text, json));
        return ParticleSystemVariantUtils::Deserialize(System(instance), json);
    }
    static std::string Difference(Node& from, Node& to) {
        return ParticleSystemVariantUtils::Serialize(System(from), System(to));
    }
};

TEST_F(VariantsTest, WhatIsRecordedTurnsAFreshInstanceIntoTheTunedOne) {
    Node &source = Instance(), &fresh = Instance();
    Node& tuned = Instance(R"(burst="7 9" size="20 30" force="0 -5" grows="0 1" tints="#FF0000" stays="yes")");
    tuned.Child("Stars").SetLocalPosition({1, 2});
    EXPECT_EQ(Difference(source, fresh), "{}");

    AnimItemEffect recorded, read;
    recorded.objectName = "Fx";
    recorded.Variants(&source, &tuned);
    ASSERT_TRUE(ReadJson(WriteJson(recorded), read));
    read.Cover(fresh);
    EXPECT_EQ(Difference(tuned, fresh), "{}");
    EXPECT_EQ(fresh.Child("Stars").LocalPosition(), Vec3(1, 2));
    const Emitter& emitter = Last(fresh);
    EXPECT_EQ((std::vector{emitter.burst.max, emitter.size.min, emitter.force.y}), (std::vector{9.f, 20.f, -5.f}));
    EXPECT_TRUE(emitter.stays && fresh.IsActive());
    EXPECT_EQ(Last(source).size.min, 10);
}

TEST_F(VariantsTest, ASeedIsRecordedOnlyIfItIsFixed) {
    Node &source = Instance(), &tuned = Instance();
    ASSERT_TRUE(Apply(tuned, R"({"Home.Core.PSCommonVariant": {"randomSeed": {"use": false, "value": "7"}}})"));
    EXPECT_EQ(Difference(source, tuned), "{}");
    ASSERT_TRUE(Apply(tuned, R"({"Home.Core.PSCommonVariant": {"useAutoRandomSeed": {"value": false}}})"));
    EXPECT_EQ(Difference(source, tuned), R"({"Home.Core.PSCommonVariant":{"useAutoRandomSeed":{"use":true,)"
                                         R"("value":false},"randomSeed":{"use":true,"value":7}}})");
}

TEST_F(VariantsTest, ABadValueBecomesZeroAndAnUnknownMemberStopsTheReading) {
    Node& instance = Instance(R"(burst="4" ring="40" rate="3")");
    ExpectError("can not Deserialize float wide");
    EXPECT_FALSE(Apply(instance, R"({"Other": 1, "Home.Core.PSShapeVariant": {"radius": {"value": "wide"}},
        "Home.Core.PSMainVariant": {"colour": {"value": 1}},
        "Home.Core.PSEmissionVariant": {"enabled": {"value": false}}})"));
    EXPECT_EQ(Last(instance).ring, 0);
    EXPECT_EQ(Last(instance).burst.max, 4);

    EXPECT_TRUE(Apply(instance, R"({"Home.Core.PSEmissionVariant": {"enabled": {"value": false}}})"));
    EXPECT_EQ(Last(instance).burst.max + Last(instance).rate, 0);
}

}
