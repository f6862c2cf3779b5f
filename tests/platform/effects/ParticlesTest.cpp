/*
 * Plays small effects written as XML through simulated frames and judges them by the vertices that
 * reach the draw list. Make parses a snippet and hangs the effect on a node below a screen canvas;
 * Look advances one frame and measures what was drawn, so effect time passes only when a test
 * looks. With the default step of 0.02 s a number of Look calls stands for an age, which the tests
 * set against a particle's life and speed. The last test only parses, and checks what is reported
 * and what is kept.
 */
#include "platform/effects/Particles.h"

#include "platform/SceneTest.h"
#include "platform/draw/DrawList.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Screen.h"
#include "platform/scene/Tree.h"

using namespace Platform;

namespace {

class ParticlesTest : public SceneTest {
protected:
    ParticlesTest() {
        Screen::SetSize(768, 1366);
        sheet->Attach<ScreenCanvas>();
    }
    // Any complaint of the parser fails the test, so snippets given here have to be faultless. No
    // sprite is ever found by name.
    Particles* Make(std::string_view content) {
        EffectPtr effect = ReadEffect(
            "<effect>" + std::string(content) + "</effect>", [](const std::string&) { return nullptr; },
            [](int line, const std::string& what) { ADD_FAILURE() << line << ": " << what; });
        auto* particles = Node::Create("effect", sheet)->Attach<Particles>();
        particles->SetEffect(effect);
        return particles;
    }
    // What the last frame showed, in layout units from the middle of the screen.
    struct Seen {
        size_t points = 0;
        // The extremes start inverted so that the first vertex replaces them all. With nothing
        // drawn they stay so, and a check such as right < 8 would pass: check points as well.
        float left = 1e6f, right = -1e6f, low = 1e6f, top = -1e6f;
    };
    static Seen Look(double seconds = 0.02) {
        Frame(seconds);
        Seen seen;
        for (const DrawVertex& v : App::LastFrame().Vertices()) {
            Vec2 at = v.position - Vec2{384, 683};
            ++seen.points;
            seen.left = std::min(seen.left, at.x), seen.right = std::max(seen.right, at.x);
            seen.low = std::min(seen.low, at.y), seen.top = std::max(seen.top, at.y);
        }
        return seen;
    }
    Node* sheet = Node::Create("sheet", &root);
};

}

TEST_F(ParticlesTest, BurstsFlyEndAndBeginAnewWhenShown) {
    Particles* effect = Make(R"(<particles burst="6" life="0.3" speed="100" size="10"/>)");
    Seen first = Look(3.5);  // a long frame before it: nothing is missed
    // Each particle is a quad of four vertices.
    EXPECT_EQ(first.points, 6u * 4);
    EXPECT_LT(first.right, 8);
    for (int i = 0; i < 10; ++i) Look();
    // The eleventh frame after the first look: 11 * 0.02 s at speed 100 is a flight of 22 units.
    Seen later = Look();
    EXPECT_NEAR(later.right, 22, 5);
    EXPECT_NEAR(later.left, -22, 5);
    // Six more frames make 0.34 s, past the life of 0.3.
    for (int i = 0; i < 6; ++i) Look();
    EXPECT_FALSE(effect->IsAlive());
    EXPECT_EQ(Look().points, 0u);
    effect->GetNode().SetActive(false);
    effect->GetNode().SetActive(true);
    EXPECT_EQ(Look().points, 6u * 4);
}

TEST_F(ParticlesTest, WhatPlaysOnceDoesNotComeBackWithItsView) {
    Particles* effect = Make(R"(<particles burst="6" life="0.1" size="10"/>)");
    effect->playsOnce = true;
    // Ten frames are 0.2 s, twice the life; one frame leaves the particles in mid-life.
    for (int frames : {10, 1}) {  // over, and in the middle
        // The second round starts from an effect that showed nothing, so switching on its own node
        // has to play it again, unlike switching its parent below.
        effect->GetNode().SetActive(true);
        EXPECT_GT(Look().points, 0u);
        for (int i = 1; i < frames; ++i) Look();
        sheet->SetActive(false);
        sheet->SetActive(true);
        EXPECT_EQ(Look().points, 0u);
    }
}

TEST_F(ParticlesTest, RatesAndLoopsGoOnUntilStopped) {
    Particles* effect = Make(R"(<particles rate="50" loops="yes" life="0.2"/>)");
    for (int i = 0; i < 40; ++i) Look();
    // Births and deaths balance at 50 a second * 0.2 s = 10 particles; the tolerance of 4 vertices
    // is one particle.
    EXPECT_NEAR(static_cast<double>(Look().points), 10 * 4, 4);
    effect->Stop();
    // Stop ends the births only. The last particle still lives out its 0.2 s, which 11 frames
    // outlast.
    for (int i = 0; i < 11; ++i) Look();
    EXPECT_FALSE(effect->IsAlive());
}

TEST_F(ParticlesTest, TrailsStayBehindButLeaveNoStreakToWhereAPooledNodeWas) {
    Particles* trail =
        Make(R"(<particles stays="yes" per-unit="0.1" life="1" size="10"/><ribbon life="1" size="10"/>)");
    Node& node = trail->GetNode();
    Look();
    for (float x = 0; x <= 200; x += 20) {
        node.SetAnchoredPosition({x, 0});
        Look();
    }
    Seen seen = Look();
    EXPECT_NEAR(seen.left, 0, 15);
    EXPECT_NEAR(seen.right, 200, 10);
    // One particle each ten units over 200 units gives 20 quads, and the ribbon has two vertices
    // for each of the 11 places visited. Nothing has died yet, as only about 0.3 s of the life of
    // 1 have passed.
    EXPECT_NEAR(static_cast<double>(seen.points), 20 * 4 + 11 * 2, 6);

    // Reuse as a pool does it: off, moved, on. A streak from the old place would reach right to
    // about 200 and down to 0, which the bounds below rule out.
    node.SetActive(false);
    node.SetAnchoredPosition({-300, 100});
    node.SetActive(true);
    Look();
    node.SetAnchoredPosition({-300, 140});
    seen = Look();
    EXPECT_GT(seen.points, 0u);
    EXPECT_LT(seen.right, -285);
    EXPECT_GT(seen.low, 90);

    // At rest nothing is left, and nothing is drawn anew.
    for (int i = 0; i < 60; ++i) seen = Look();
    // Sixty frames are 1.2 s, longer than either life.
    EXPECT_EQ(seen.points, 0u);
    uint64_t changes = Tree::Changes();
    Look();
    EXPECT_EQ(Tree::Changes(), changes);
}

TEST_F(ParticlesTest, WhatDoesNotStayMovesGrowsAndVanishesWithTheNode) {
    Node& node = Make(R"(<particles burst="1" life="1" size="20"/>)")->GetNode();
    node.SetAnchoredPosition({100, 0});
    node.SetLocalScale(2);
    Look();
    node.SetAnchoredPosition({-100, 0});
    Seen seen = Look();
    // The particle was born at 100 and is carried along to -100. Size 20 at scale 2 is 40 wide,
    // hence 20 to either side.
    EXPECT_NEAR(seen.left, -120, 0.1);
    EXPECT_NEAR(seen.right, -80, 0.1);
    node.SetLocalScale(0);
    EXPECT_EQ(Look().points, 0u);
}

TEST_F(ParticlesTest, FaultsInAFileAreReportedWithTheirLine) {
    std::vector<std::string> problems;
    auto read = [&](std::string_view xml) {
        problems.clear();
        return ReadEffect(
            xml, [](const std::string& name) { return name == "star" ? std::make_shared<Sprite>() : nullptr; },
            [&](int line, const std::string& what) { problems.push_back(std::to_string(line) + ": " + what); });
    };
    EffectPtr effect = read(
        "<effect>\n<particles sprite='star' life='1 2' grows='0 1 0' burst='5'/>\n"
        "<particles sprite='moon'\n life='soon' speeed='3' force='1'/>\n<ribon/></effect>");
    EXPECT_THAT(problems, testing::ElementsAre("3: \"moon\" does not suit sprite", "3: \"soon\" does not suit life",
                                               "3: speeed is not known", "3: \"1\" does not suit force",
                                               "5: <ribon> is neither <particles> nor <ribbon>"));
    // A faulty attribute does not cost the emitter, so the second <particles> counts; only the
    // unknown element is dropped.
    ASSERT_EQ(effect->emitters.size(), 2u);
    EXPECT_EQ(effect->emitters[0].life.max, 2);
    // Three values spread evenly over the life, so a quarter of the way lies halfway between 0 and
    // 1.
    EXPECT_FLOAT_EQ(effect->emitters[0].grows.At(0.25f), 0.5f);
    // Broken XML still yields an effect, an empty one, with a single problem.
    EXPECT_TRUE(read("<effect><particles")->emitters.empty());
    EXPECT_EQ(problems.size(), 1u);
}
