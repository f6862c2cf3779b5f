#include "events/minigames/cleaning_game/DirtMask.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Game;

namespace {

// A picture of 40 x 30 units in a corner of a larger texture. Its ten left columns are too faint to count.
Sprite SmallDirt(int density, uint8_t alpha = 255) {
    int side = 50 * density;
    std::vector<uint8_t> pixels(size_t(4) * side * side, alpha);
    for (int y = 0; y < side; ++y) std::fill_n(&pixels[size_t(4) * side * y], 4 * 15 * density, uint8_t(128));
    float unit = float(density);
    return {.texture = std::make_shared<Texture>("dirt", side, side, pixels),
            .pixels = {5 * unit, 3 * unit, 40 * unit, 30 * unit},
            .size = {40, 30}};
}

}

TEST(DirtMaskTest, AStrokeIsAnEllipseThatIsStrongestOnItsAxis) {
    DirtMask mask(SmallDirt(1));
    mask.DrawEllipse(18, 8, 36, 26, 9);
    double c = std::hypot(18, 18) / 2, d = std::hypot(c, 9);
    int clean = 0;
    for (int y = 0; y < 30; ++y)
        for (int x = 10; x < 40; ++x) {
            double l = std::hypot(x - 18, y - 8) + std::hypot(x - 36, y - 26);
            int expected = l < 2 * d ? int((0.74 - (1 - (d - l / 2) / (d - c)) * 0.724) * 255) : 0;
            ASSERT_NEAR(mask.Alpha(x, y), expected, 1) << x << ' ' << y;
            clean += mask.Alpha(x, y) >= 180;
        }
    EXPECT_EQ(mask.Alpha(27, 17), 188);
    EXPECT_EQ(mask.Alpha(9, 0), 255);
    EXPECT_FLOAT_EQ(mask.CleanShare(), float(clean) / 900);

    mask.DrawEllipse(27, 17, 27, 17, 3);
    EXPECT_EQ(mask.Alpha(27, 17), 255);
    EXPECT_EQ(DirtMask::SafeByteAdd(200, 25), 225);
    EXPECT_EQ(DirtMask::SafeByteAdd(200, 26), 255);
}

TEST(DirtMaskTest, ThePictureLosesItsDirtUnderTheBrushAtEveryDensity) {
    for (int density : {1, 2}) {
        DirtMask mask(SmallDirt(density));
        auto drawn = [&](int x, int y) {
            return mask.Picture()->texture->Pixels()[4 * density * ((29 - y) * 40 * density + x) + 3];
        };
        mask.DrawEllipse(-50, -50, -20, 100, 8);
        EXPECT_EQ(mask.CleanShare(), 0);
        mask.DrawEllipse(30, 4, 30, 4, 8);
        EXPECT_EQ(drawn(30, 4), 0);
        EXPECT_EQ(drawn(30, 25), 255);
        for (int pass = 0; pass < 2; ++pass) mask.DrawEllipse(-10, 15, 50, 15, 100);
        EXPECT_EQ(mask.CleanShare(), 1);
        EXPECT_EQ(drawn(39, 29) + drawn(0, 0), 0);
    }
    EXPECT_EQ(DirtMask(SmallDirt(1, /*alpha=*/0)).CleanShare(), 1);
}
