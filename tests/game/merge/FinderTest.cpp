#include "game/merge/MergeTest.h"
#include "game/merge/finder/MergeResourceManager.h"

using namespace Game;

namespace {

class FinderTest : public MergeTest {
protected:
    using Finder = MergeResourceManager;
    // 1 comes from 2, which comes from the box 4. The sources of 5, 6 and 7 go round in a circle.
    FinderTest() {
        Tables::MergeItemList.Read(
            R"([{"id": 1, "re_line": [2, 777]}, {"id": 2, "next_level": 3, "re_line": [4]}, {"id": 3},
            {"id": 4, "type": 2}, {"id": 5, "re_line": [6]}, {"id": 6, "re_line": [7]}, {"id": 7, "re_line": [5]},
            {"id": 8, "re_line": [9, 2]}, {"id": 9, "reSp_line": [5]}])");
        Merge().Refresh(Main);
    }
    static const TableMergeItem* Row(int id) { return Tables::GetItemConfig(id); }
};

}

TEST_F(FinderTest, SourcesComeNearestFirstAndALoopEnds) {
    EXPECT_EQ(Finder::GetMergeReLineToChild(Row(1)), (Finder::Ids{2, 4}));
    EXPECT_EQ(Finder::GetMergeReLineToChild(Row(5)), (Finder::Ids{6, 7, 5}));
}

TEST_F(FinderTest, OnlyUsableSourcesCountAndFixedSourcesEndTheSearch) {
    Put(0, 3, State::locked);
    EXPECT_FALSE(Finder::HaveMergeItem(Row(1)));
    Merge().AddRewardItem(4, Main);
    EXPECT_TRUE(Finder::HaveMergeItem(Row(1)));
    EXPECT_FALSE(Finder::HaveMergeItem(Row(1), Finder::Boxes::Ignore));
    Put(1, 3);
    EXPECT_TRUE(Finder::HaveMergeItem(Row(1), Finder::Boxes::Ignore));
    EXPECT_FALSE(Finder::HaveMergeItem(Row(8)));
    Put(2, 5);
    EXPECT_TRUE(Finder::HaveMergeItem(Row(8)));
}
