#include "game/merge/popups/MergePopups.h"
#include "game/merge/popups/UIPopupOneOutOfThreeController.h"
#include "game/rewards/RewardsTest.h"

using namespace Game;

namespace {

TEST_F(RewardsTest, AChoiceBoxIsExchangedForOneOfItsThings) {
    AddMergePopups(Feature::Create("MergePopups"));
    Tables::ChoiceChestList.Read(R"([{"id": 50, "item": [1, 11, 3]}])");
    Rows(R"({"id": 50, "type": 21, "next_level": -1})");
    Put(10, 50);
    auto open = [] {
        return &UIManager::OpenAt<UIPopupOneOutOfThreeController>(UINameConst::UIPopupOneOutOfThree, {50, Main, 10})
                    ->GetNode();
    };
    auto press = [](Node* window, const char* path) {
        window->Find(path)->Get<Button>()->clicked.Raise();
        Run(0.5);
    };
    press(open(), "Root/Frame/CloseButton");
    EXPECT_EQ(Cell(10)->id, 50);  // thought better of it

    Node* window = open();
    press(window, "Root/Frame/Items/Item2");
    press(window, "Root/Frame/Items/Item1");
    window->Find("Root/Frame/Button")->Get<Button>()->clicked.Raise();
    press(window, "Root/Frame/Button");
    EXPECT_EQ(Cell(10)->id, -1);
    ASSERT_EQ(Merge().GetRewardCount(Main), 1);
    EXPECT_EQ(Merge().GetRewardItem(0, Main)->id, 1);
}

}
