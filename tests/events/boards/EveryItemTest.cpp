// The board of an event can hold whatever its sheets name. What the player does there must stay there.
#include <map>
#include <vector>

#include "GameTest.h"
#include "config/merge/GameConfigManager.h"
#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "game/merge/model/BoardTools.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

constexpr auto EventBoardId = MergeBoardEnum::ButterflyWorkShop;
constexpr int Cell = 6;

// The highest item of every type: boxes hold the most.
std::vector<int> OneItemOfEveryType() {
    std::map<int, int> byType;
    for (const TableMergeItem& row : Config::GameConfigManager::MergeItemList) byType[row.type] = row.id;
    std::vector<int> ids;
    for (auto [type, id] : byType) ids.push_back(id);
    return ids;
}

std::vector<int> ItemsOf(MergeBoardEnum board) {
    std::vector<int> ids;
    for (const MergeItemPtr& item : MergeManager::GetStorageBoard(board)->items) ids.push_back(item->id);
    return ids;
}

class EveryItemTest : public GameTest {
protected:
    void UseWhatHasOpened() {
        constexpr auto choice = UINameConst::UIPopupOneOutOfThree;
        if (IsOpen(choice)) {
            Run(0.5);
            Tap(choice, "Root/Frame/Items/Item1");
            Run(0.5);
            Tap(choice, "Root/Frame/Button");
            Run(1);
        }
        Run(1);
        if (IsOpen(UINameConst::UIPopupReward)) Play("run 2", "back", "run 2");
        Play("until idle", "run 1");
    }
};

TEST_F(EveryItemTest, TapsOnAnEventsBoardLeaveTheMainOneAloneAndTellWhatWasUsed) {
    StartGame();
    GoToBoard();
    Play("option level 14", "option event-join butterfly", "run 3");
    UIManager::Instance().OpenHomeWindow(UINameConst::UIButterflyWorkShopMain);
    Play("run 1");
    MergeManager& merge = MergeManager::Instance();
    merge.SetNewBoardItem(Cell, 100004, MergeItemStatus::open, RefreshItemSource::none, MergeBoardEnum::Main);
    const std::vector<int> before = ItemsOf(MergeBoardEnum::Main);

    std::vector<int> used;
    MergeEvent::MERGE_BOARD_USE_ITEM.Listen(Unowned([&](MergeBoardEnum board, int cell, int itemId) {
        EXPECT_EQ(board, EventBoardId);
        EXPECT_EQ(merge.GetBoardItem(cell, board)->id, -1) << itemId << " is used but still there";
        used.push_back(itemId);
    }));
    for (int id : OneItemOfEveryType()) {
        SCOPED_TRACE(id);
        for (int cell = 0; cell < merge.GetBoardCount(EventBoardId); ++cell) merge.RemoveBoardItem(cell, EventBoardId);
        merge.SetNewBoardItem(Cell, id, MergeItemStatus::open, RefreshItemSource::none, EventBoardId);
        Play("run 0.5");
        used.clear();
        for (int tap = 0; tap < 3 && !IsOpen(UINameConst::UIPopupOneOutOfThree); ++tap)
            Play("tap cell " + std::to_string(Cell), "run 0.3");
        UseWhatHasOpened();
        ASSERT_TRUE(IsOpen(UINameConst::UIButterflyWorkShopMain));
        bool isGone = merge.GetBoardItem(Cell, EventBoardId)->id != id;
        EXPECT_EQ(used, isGone ? std::vector{id} : std::vector<int>());
        EXPECT_EQ(ItemsOf(MergeBoardEnum::Main), before);
    }
}

}
