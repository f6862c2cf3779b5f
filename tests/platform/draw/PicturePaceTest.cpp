#include "platform/draw/PicturePace.h"

#include <gtest/gtest.h>

#include "platform/draw/DrawList.h"

using namespace Platform;

TEST(PicturePaceTest, OnlyACreepingPictureStandsForSeveralFrames) {
    const struct {
        const char* name;
        float pixels, alpha;  // the change in a frame
        int frames;
    } cases[] = {{"breathing", 0.2f, 0, 3}, {"drifting", 0.8f, 0, 2}, {"flying", 1.5f, 0, 1}, {"fading", 0, 0.03f, 1}};
    for (const auto& test : cases) {
        PicturePace pace;
        DrawList list;
        for (int frame = 0; frame < 20; frame += pace.FramesPerPicture()) {
            list.Clear();
            list.AddRect({0, 0, 500, 500}, {});
            list.AddRect({test.pixels * frame, 0, 50, 50}, {1, 1, 1, 1 - test.alpha * frame});
            pace.Shown(list);
            EXPECT_EQ(pace.FramesPerPicture(), frame == 0 ? 1 : test.frames) << test.name << " in frame " << frame;
        }
        list.AddRect({0, 0, 5, 5}, {});
        pace.Shown(list);
        EXPECT_EQ(pace.FramesPerPicture(), 1) << "something has appeared";
    }
}
