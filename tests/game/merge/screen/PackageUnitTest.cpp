#include "game/merge/screen/MergePackageUnit.h"
#include "game/rewards/RewardsTest.h"
#include "platform/views/Views.h"

using namespace Game;

namespace {

TEST_F(RewardsTest, EachTypeOfItemCellShowsItsParts) {
    using enum MergePackageUnitType;
    auto* cell = Views::Create("Merge/MergePackageUnit", &Node::Root())->Require<MergePackageUnit>();
    auto shown = [&] {
        std::string names;
        for (Node* part : cell->GetNode().Children())
            if (part->IsActive()) names += part->Name() + " ";
        return names;
    };
    const std::pair<MergePackageUnitType, const char*> cases[] = {
        {buildBagMax, "BGBuilding LevelText Lock "}, {bagUnlock, ""},
        {warning, "IconNone LevelText TipsBtn "},    {increasItem, "Icon LevelText "},
        {taskRewards, "Icon TagGroup TipsBtn "},     {productExplain, "Arrow Icon "},
    };
    for (auto [type, parts] : cases) {
        cell->SetItemInfomation(RowOf(12), type);  // the player has never seen it
        EXPECT_EQ(shown(), parts);
    }
    cell->Child<Button>("").clicked.Raise();
    Run(0.1);
    cell->SetTaskStatus(1, 2);
    EXPECT_EQ(shown(), "SelectedBG Arrow Icon TaskBGNone TaskText ");
    cell->SetItemInfomation(12, notMergeIcon);
    EXPECT_EQ(shown(), "LevelText ");
}

}
