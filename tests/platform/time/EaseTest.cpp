/*
 * Checks the easing functions against values worked out by hand, and curves made of keys with
 * tangents. Both go through Evaluate, which takes either a named ease or a list of keys. The
 * values also pin down the edges, where some eases do not start at exactly 0 or end at exactly 1.
 */
#include "platform/time/Ease.h"

#include <gtest/gtest.h>

using namespace Platform;

TEST(Ease, KnownPoints) {
    struct Case {
        Ease ease;
        float at, value;
    } cases[] = {
        {Ease::Default, 0.5f, 0.75f},
        {Ease::InQuad, 0.5f, 0.25f},
        {Ease::OutCubic, 0.5f, 0.875f},
        {Ease::InSine, 1 / 3.f, 0.13397f},
        {Ease::OutSine, 1 / 3.f, 0.5f},
        {Ease::InOutSine, 0.25f, 0.14645f},
        {Ease::InQuart, 0.5f, 0.0625f},
        {Ease::InOutQuad, 0.25f, 0.125f},
        {Ease::InOutQuad, 0.75f, 0.875f},
        {Ease::InExpo, 0, 1 / 1024.f},
        {Ease::OutExpo, 1, 1 - 1 / 1024.f},
        {Ease::InBack, 0.5f, -0.0876975f},
        {Ease::OutElastic, 0, 0},
        {Ease::OutElastic, 1, 1 + 1 / 2048.f},
        {Ease::OutElastic, 0.1f, 1.25f},
        {Ease::Snap, 0.999f, 0},
        {Ease::Snap, 1, 1},
    };
    // The tolerance covers the rounded decimals in the table. As an example, InOutQuad at 0.25 is
    // 2 * 0.25 * 0.25 = 0.125.
    for (const Case& c : cases)
        EXPECT_NEAR(Evaluate(c.ease, c.at), c.value, 2e-5f) << static_cast<int>(c.ease) << " at " << c.at;
    for (Ease ease :
         {Ease::InOutSine, Ease::InOutCubic, Ease::InOutQuart, Ease::InOutExpo, Ease::InOutBack, Ease::InOutElastic})
        EXPECT_NEAR(Evaluate(ease, 0.5f), 0.5f, 6e-4f) << static_cast<int>(ease);
    EXPECT_GT(Evaluate(Ease::OutBack, 0.7f), 1.05f);  // overshoot is not clamped
}

TEST(Ease, CurveByKeys) {
    // A key is time, value, tangent coming in and tangent going out. Between the first two keys
    // both tangents equal the slope of 2, so the curve is a straight line there; after that it
    // stays level.
    std::vector<CurveKey> straight{{0, 0, 0, 2}, {1, 2, 2, 0}, {3, 2, 0, 0}};
    EXPECT_NEAR(Evaluate(straight, 0.25f), 0.5f, 1e-6f);
    EXPECT_FLOAT_EQ(Evaluate(straight, 1), 2);
    EXPECT_FLOAT_EQ(Evaluate(straight, 2), 2);
    // Before the first key and after the last one the value of that key holds.
    EXPECT_FLOAT_EQ(Evaluate(straight, -1), 0);
    EXPECT_FLOAT_EQ(Evaluate(straight, 9), 2);
    EXPECT_FLOAT_EQ(Evaluate(std::vector<CurveKey>{{0, 0}, {1, 1}}, 0.25f), 0.15625f);  // flat tangents: smooth step
}
