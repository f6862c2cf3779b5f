#include "assetbuilder/AtlasPacker.h"

#include <gtest/gtest.h>

#include <random>

TEST(AtlasPacker, EveryPictureHasAPlaceOfItsOwn) {
    std::mt19937 dice(5);
    for (int largest : {200, 600, 4096}) {
        std::vector<PackBox> boxes(300);
        double area = 0, used = 0;
        for (PackBox& box : boxes) {
            box = {int(dice() % 90) + 1, int(dice() % 60) + 1};
            area += box.width * box.height;
        }
        std::vector<PackSize> sheets = PackAtlas(boxes, largest, 4);
        ASSERT_FALSE(sheets.empty());
        for (PackSize sheet : sheets) {
            EXPECT_TRUE(sheet.width <= largest && sheet.height <= largest);
            used += sheet.width * sheet.height;
        }
        EXPECT_GT(area / used, .7) << "wasteful at " << largest;
        for (size_t i = 0; i < boxes.size(); ++i) {
            const PackBox& a = boxes[i];
            ASSERT_TRUE(a.x + a.width <= sheets[a.sheet].width && a.y + a.height <= sheets[a.sheet].height);
            for (size_t j = 0; j < i; ++j) {
                const PackBox& b = boxes[j];
                ASSERT_TRUE(a.sheet != b.sheet || a.x + a.width <= b.x || b.x + b.width <= a.x ||
                            a.y + a.height <= b.y || b.y + b.height <= a.y);
            }
        }
    }
    std::vector<PackBox> tooLarge{{10, 10}, {300, 10}};
    EXPECT_TRUE(PackAtlas(tooLarge, 200, 4).empty());
}
