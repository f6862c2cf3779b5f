/*
 * Checks that the canvas stays 768 wide with its height following the screen's shape, and that the
 * safe area keeps its margins when the size changes.
 */
#include "platform/scene/Screen.h"

#include <gtest/gtest.h>

using namespace Platform;

TEST(Screen, CanvasIsAsWideAsEverAndTheNotchStays) {
    Screen::SetSize(1080, 2340);
    Screen::SetSafeArea({0, 60, 1080, 2180});
    EXPECT_EQ(Screen::CanvasSize(), (Vec2{768, 1664}));
    int changes = 0;
    Callback<> count(Unowned([&] { ++changes; }));
    Screen::Changed().Add(count);
    Screen::SetSize(1080, 2340);
    Screen::SetSize(768, 1024);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Screen::CanvasSize(), (Vec2{768, 1024}));
    // The margins of 60 below and 2340 - 60 - 2180 = 100 above stay: 1024 - 160 = 864.
    EXPECT_EQ(Screen::SafeArea(), (Rect{0, 60, 768, 864}));

    Screen::Changed().Remove(count);
    // The screen is shared state, so the usual size is put back.
    Screen::SetSize(768, 1366);
    Screen::SetSafeArea({0, 0, 768, 1366});
}
