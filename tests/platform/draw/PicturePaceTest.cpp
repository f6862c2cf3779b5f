/*
 * PicturePace compares a DrawList with the one given before and says for how many frames a picture
 * may stand, here from 1 to 3. Compare must come first, as FramesPerPicture answers for the last
 * comparison.
 */
#include "platform/draw/PicturePace.h"

#include <gtest/gtest.h>

#include <memory>
#include <vector>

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
        // Skips as many frames as the pace allows, so the lists lie further apart: drifting moves
        // 1.6 pixels between two of them, yet must stay at 2. The pace therefore has to count the
        // change per frame and not per comparison.
        for (int frame = 0; frame < 20; frame += pace.FramesPerPicture()) {
            list.Clear();
            list.AddRect({0, 0, 500, 500}, {});
            list.AddRect({test.pixels * frame, 0, 50, 50}, {1, 1, 1, 1 - test.alpha * frame});
            pace.Compare(list);
            // The first list has nothing to be compared with, so it gets the full rate.
            EXPECT_EQ(pace.FramesPerPicture(), frame == 0 ? 1 : test.frames) << test.name << " in frame " << frame;
        }
        list.AddRect({0, 0, 5, 5}, {});
        pace.Compare(list);
        EXPECT_EQ(pace.FramesPerPicture(), 1) << "something has appeared";
    }
}

TEST(PicturePaceTest, AFilmKeepsTheFullRate) {
    auto makeFrame = [] { return std::make_shared<Texture>("film", 2, 2, std::vector<uint8_t>(16, 255)); };
    PicturePace pace;
    auto framesAfter = [&](const TexturePtr& texture) {
        DrawList list;
        list.AddQuad(texture, {0, 0, 500, 500}, {0, 0, 1, 1});
        pace.Compare(list);
        return pace.FramesPerPicture();
    };
    // Both have the same name, size and pixels, so only the object itself tells them apart.
    const TexturePtr first = makeFrame(), second = makeFrame();
    framesAfter(first);
    EXPECT_EQ(framesAfter(first), 3) << "it is paused";
    EXPECT_EQ(framesAfter(second), 1) << "another texture";
    EXPECT_EQ(framesAfter(second), 3);
    // The quad and the texture stay the same; this list of rewritten areas is the only sign of new
    // pixels.
    second->changed.push_back({0, 0, 2, 2});
    EXPECT_EQ(framesAfter(second), 1) << "new pixels in the same texture";
}
