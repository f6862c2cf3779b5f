// Somebody who does whatever comes to mind, on the boards and with the items that ship.
#include <set>

#include "game/economy/EnergyModel.h"
#include "game/merge/MergeTest.h"
#include "game/merge/rules/Tools.h"
#include "platform/data/Json.h"

using namespace Game;
using namespace Game::BoardRules;

namespace {

class PlayerTest : public MergeTest {
protected:
    PlayerTest() {
        Tables::InitConfigs();
        Config::OrderConfigManager::Instance().InitConfig();
    }
    static int Items() {
        int count = 0;
        for (int i = 0; i < 63; ++i) count += Cell(i)->id > 0;
        return count;
    }
    // What a drop does to the number of items on the board.
    static int DropOn(int held, int cell) {
        Merged merged;
        Drop drop = DropOnSame(Main, held, cell, merged);
        for (auto rule : {DropOmnipotent, DropMagicWand, DropSplit, DropFood, DropSpeedUp})
            if (drop == Drop::Pass) drop = rule(Main, held, cell);
        if (drop == Drop::Merged) return (merged.bubble >= 0) + (merged.drop >= 0) - 1;
        if (drop == Drop::Done) return Merge().IsBoardItemExist(held, Main) ? 0 : -1;
        if (drop == Drop::Pass || drop == Drop::Move) Merge().SwapBoardItem(held, cell, Main);
        if (drop < Drop::AskRaise) return 0;
        EXPECT_TRUE(Use(drop, Main, held, cell, &merged));
        return (merged.bubble >= 0) + (merged.drop >= 0) + (drop == Drop::AskCopy || drop == Drop::AskSplit) -
               !Merge().IsBoardItemExist(held, Main);
    }
};

}

TEST_F(PlayerTest, WhateverPlayersDoTheBoardStaysWhole) {
    SetLevel(20);
    Random dice(3);
    std::set<Tap> answers;
    for (int step = 0; step < 30'000; ++step) {
        SCOPED_TRACE(step);
        Pass(dice.Int(0, 10));
        EnergyModel::Instance().SetEnergy(dice.Int(0, 30));
        int a = dice.Int(0, 63), b = dice.Int(0, 63), before = Items();
        if (before == 63 && dice.Int(0, 9) == 0) Merge().RemoveBoardItem(a, Main), before = Items();  // sold
        if (dice.Int(0, 40) == 0)
            Put(a, Tables::MergeItemList[static_cast<size_t>(dice.Int(0, int(Tables::MergeItemList.Count())))].id),
                before = Items();

        if (dice.Int(0, 3) == 0) {
            Tap tap = OperateItem(Main, a);
            answers.insert(tap);
            if (tap != Tap::Produced && tap != Tap::UsedUp) {
                ASSERT_EQ(Items(), before);
            }
        } else if (a != b && MergeManager::IsOpen(Cell(a)) && Cell(a)->id > 0 &&
                   (MergeManager::IsOpen(Cell(b)) || Merge().IsLockWeb(b, Main))) {
            int change = DropOn(a, b);
            ASSERT_EQ(Items(), before + change);
        }
        ASSERT_EQ(Errors(), 0u) << Log::Entries(Log::Level::Error).back().text;
        if (step % 10'000 == 0) {
            std::string saved = WriteJson(*Merge().GetStorageBoard(Main));
            Storage().Release();
            Merge().GetNode().DestroyNow();
            Restart();
            ASSERT_EQ(WriteJson(*Merge().GetStorageBoard(Main)), saved);
        }
    }
    EXPECT_THAT(answers,
                testing::IsSupersetOf({Tap::None, Tap::NoEnergy, Tap::BoardFull, Tap::Recharging, Tap::Produced}));
    EXPECT_GT(Merge().unlockItems().unlockIds.Count(), 200u);
}
