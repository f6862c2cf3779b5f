#include "game/economy/EnergyModel.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/merge/FakeOrders.h"
#include "game/merge/MergeTest.h"
#include "game/merge/model/BoardKind.h"
#include "game/merge/rules/Hints.h"
#include "game/merge/rules/Selling.h"
#include "game/merge/rules/SpeedUp.h"
#include "game/merge/rules/Tools.h"

using namespace Game;
using namespace Game::BoardRules;
using testing::ElementsAre;
using testing::Pair;

namespace {

class RulesTest : public MergeTest {
protected:
    static std::map<int, int> Board() {
        std::map<int, int> ids;
        for (int i = 0; i < 63; ++i)
            if (Cell(i)->id > 0) ids[i] = Cell(i)->id;
        return ids;
    }
    using Cells = std::map<int, int>;
};

}

// ---- Merging

TEST_F(RulesTest, ADropOnTheSameItemMergesSwapsOrGoesHome) {
    struct Case {
        int id;
        State held, target;
        Drop result;
    };
    for (Case c : {Case{1, State::open, State::open, Drop::Merged},
                   {1, State::open, State::locked, Drop::Merged},
                   {1, State::open, State::box, Drop::Home},
                   {1, State::bubble, State::open, Drop::Home},
                   {1, State::open, State::bubble, Drop::Move},
                   {4, State::open, State::open, Drop::Move},
                   {4, State::open, State::locked, Drop::Home},
                   {41, State::open, State::open, Drop::Done},
                   {40, State::open, State::open, Drop::Merged}}) {
        SCOPED_TRACE(testing::Message() << c.id << " in " << int(c.held) << " on " << int(c.target));
        Put(0, c.id, c.held);
        Put(1, c.id, c.target);
        Merged merged;
        EXPECT_EQ(DropOnSame(Main, 0, 1, merged), c.result);
        EXPECT_EQ(Merge().IsBoardItemExist(0, Main), c.result != Drop::Merged);
    }
    EXPECT_EQ(Cell(1)->id, 40);  // tools add up
    EXPECT_EQ(Cell(1)->boosterFactor, 2);
    Put(0, 2);
    Merged merged;
    EXPECT_EQ(DropOnSame(Main, 0, 1, merged), Drop::Pass);
}

TEST_F(RulesTest, AMergeOpensBoxesThatOpenFurtherOnes) {
    // A row of boxes to the right, one above; the third opens into a web and stops the chain.
    for (int cell : {11, 12, 13, 17}) Put(cell, 11, State::box)->unlockState = cell == 12 ? State::locked : State::open;
    Put(9, 1);
    Put(10, 1);
    Merged merged;
    EXPECT_EQ(DropOnSame(Main, 9, 10, merged), Drop::Merged);
    EXPECT_THAT(merged.openedBoxes, ElementsAre(11, 12, 17));
    EXPECT_TRUE(Merge().IsOpen(11, Main) && Merge().IsLockWeb(12, Main) && Merge().IsBox(13, Main));
}

TEST_F(RulesTest, AMergeMayLeaveABubbleOrAnExtraItemButNotBoth) {
    Rows(R"({"id": 70, "in_line": 70, "next_level": 71, "bubble_rate": [100]},
        {"id": 71, "in_line": 70, "next_level": -1, "merge_output": 91, "day_bubble_count": 9, "unlcok_power_bubble": [0, 1]})");
    SetLevel(50);
    int offered = -1;
    BoardHooks::Instance().videoBubbleMade.Add({&root, [&](MergeBoardEnum, int cell) { offered = cell; }});
    auto merge = [&] {
        Put(30, 70);
        Put(31, 70);
        Merged merged;
        DropOnSame(Main, 30, 31, merged);
        return merged;
    };
    Merged first = merge();
    EXPECT_EQ(first.bubble, offered);
    EXPECT_EQ(first.drop, -1);
    EXPECT_EQ(Cell(offered)->id, 71);
    EXPECT_EQ(Merge().GetBubbleLeftCdTime(offered, Main), 60);
    Merged second = merge();  // too soon for another
    EXPECT_EQ(second.bubble, -1);
    EXPECT_EQ(Cell(second.drop)->id, 91);
    for (int i = 0; i < 2; ++i) {
        Pass(120);
        EXPECT_GE(merge().bubble, 0);
    }
    Pass(120);
    EXPECT_EQ(merge().bubble, -1);  // three at once
}

TEST_F(RulesTest, AMergeKeepsWhatBothProducersHaveMade) {
    Rows(
        R"({"id": 77, "in_line": 77, "next_level": 78, "output": [1], "power": [1], "output_amount": 2, "max_output_amount": 6, "cd_time": 1},
        {"id": 78, "in_line": 77, "next_level": -1, "output": [1], "power": [1], "output_amount": 3, "max_output_amount": 9, "cd_time": 1},
        {"id": 79, "in_line": 79, "next_level": 23, "timeOutput": [2], "timeOutputPower": [1], "timeOutput_cost": [2, 600],
            "time_output_amount": 1, "time_max_output_amount": 1})");
    Fill(4);
    for (int cell : {0, 1}) Put(cell, 77);
    for (int cell : {20, 60}) Put(cell, 79);
    Pass(600);
    Merged merged;
    EXPECT_EQ(DropOnSame(Main, 0, 1, merged), Drop::Merged);  // before anybody has looked at them
    EXPECT_EQ(Merge().GetLeftProductCount(1, Main), 6 + 6 + 3);

    Put(0, 4);
    EXPECT_EQ(ReleaseTimedOutputs(Main, 20), 0);  // without room; nobody has looked at the other
    EXPECT_EQ(DropOnSame(Main, 20, 60, merged), Drop::Merged);
    EXPECT_THAT(Merge().GetTimeProductItems(60, Main), ElementsAre(2, 2));
    EXPECT_EQ(OperateItem(Main, 60), Tap::Produced);
    EXPECT_EQ(Cell(20)->id, 2);
}

// ---- Tapping

TEST_F(RulesTest, ATapSpendsEnergyAndPlacesTheOutputOrDoesNothingAtAll) {
    EnergyModel& energy = EnergyModel::Instance();
    energy.SetEnergy(2);
    Put(10, 20);
    EXPECT_EQ(OperateItem(Main, 10), Tap::Produced);
    EXPECT_EQ(OperateItem(Main, 10), Tap::Produced);
    EXPECT_EQ(Board(), (Cells{{10, 20}, {17, 1}, {18, 2}}));  // the line's plan
    EXPECT_EQ(energy.EnergyNumber(), 0);
    uint64_t version = StorageManager::LocalVersion();
    EXPECT_EQ(OperateItem(Main, 10), Tap::NoEnergy);
    EXPECT_EQ(StorageManager::LocalVersion(), version);

    energy.SetEnergy(9);
    EXPECT_EQ(OperateItem(Main, 10), Tap::Produced);
    EXPECT_EQ(OperateItem(Main, 10), Tap::Recharging);
    EXPECT_EQ(energy.EnergyNumber(), 8);
    EXPECT_EQ(Merge().GetMergeLineProductCount(10, Main), 3);
    Pass(150);
    energy.SetEnergy(0);
    energy.AddEnergyUnlimitedTime(60'000, {});
    EXPECT_EQ(OperateItem(Main, 10), Tap::Produced);

    energy.SetEnergy(9);
    Fill(1);
    Put(10, 20);
    EXPECT_EQ(OperateItem(Main, 10), Tap::BoardFull);
    EXPECT_EQ(OperateItem(Main, 11), Tap::None);
    EXPECT_EQ(energy.EnergyNumber(), 9);
}

TEST_F(RulesTest, AProducerWithABrokenRowCostsNothing) {
    ExpectError("4711");
    Rows(R"({"id": 72, "output": [4711], "power": [1], "output_amount": 1, "output_cost": [1, 1], "onelife": 1})");
    EnergyModel::Instance().SetEnergy(5);
    Put(0, 72);
    EXPECT_EQ(OperateItem(Main, 0), Tap::None);
    EXPECT_EQ(Board(), (Cells{{0, 72}}));
    EXPECT_EQ(EnergyModel::Instance().EnergyNumber(), 5);
}

TEST_F(RulesTest, TheMultiplierRaisesOutputsAndTheirPrice) {
    Rows(
        R"({"id": 73, "output": [1], "power": [1], "output_amount": 9, "output_cost": [1, 1], "energy_frenzy": true})");
    EnergyModel& energy = EnergyModel::Instance();
    EnergyTorrentModel::Instance().SetMultiplyX4();
    int told = 0;
    BoardHooks::Instance().energyTapped.Add(
        EnergyTapOrder::Other, Unowned([&](const EnergyTap& tap) { told = tap.energy * 10 + tap.doublings; }));
    Put(10, 73);
    energy.SetEnergy(4);
    EXPECT_EQ(OperateItem(Main, 10), Tap::Produced);
    EXPECT_EQ(Cell(17)->id, 3);
    EXPECT_EQ(energy.EnergyNumber(), 0);
    EXPECT_EQ(told, 42);
    energy.SetEnergy(3);
    EXPECT_EQ(OperateItem(Main, 10), Tap::NoEnergy);

    // Event boards take the plain price.
    energy.SetEnergy(4);
    Registry<BoardKind>::Add({MergeBoardEnum::NewbieRoom, "Small", 4, 4, ""});
    Merge().Refresh(MergeBoardEnum::NewbieRoom);
    Merge().SetNewBoardItem(0, 73, State::open, Source::rewards, MergeBoardEnum::NewbieRoom);
    EXPECT_EQ(OperateItem(MergeBoardEnum::NewbieRoom, 0), Tap::Produced);
    EXPECT_EQ(energy.EnergyNumber(), 3);
    EXPECT_EQ(told, 10);
}

TEST_F(RulesTest, ProducersEndOrRestAfterTheirLastRound) {
    Rows(
        R"({"id": 74, "type": 2, "output": [1, 2], "power": [1, 1], "level_box_produce": [2, 1], "output_amount": 2, "onelife": 1, "out_death": 3},
        {"id": 75, "type": 100, "output": [1], "power": [1], "output_amount": 1, "max_output_amount": 1},
        {"id": 76, "type": 99, "output": [1], "power": [1], "output_amount": 1, "max_output_amount": 1, "produce_cost": [1, 2], "isIgnoreCd": true})");
    Put(10, 74);
    EXPECT_EQ(OperateItem(Main, 10), Tap::Produced);
    EXPECT_EQ(OperateItem(Main, 10), Tap::Produced);
    EXPECT_EQ(Board(), (Cells{{10, 3}, {17, 2}, {18, 1}}));

    Put(10, 75);
    EXPECT_EQ(OperateItem(Main, 10), Tap::Produced);
    EXPECT_TRUE(Merge().IsActiveItem(10, Main));

    Put(30, 76);
    EXPECT_EQ(OperateItem(Main, 30), Tap::None);
    Put(0, 1), Put(1, 1), Put(2, 2), Put(3, 3);
    EXPECT_EQ(DropFood(Main, 0, 30), Drop::Done);
    EXPECT_EQ(DropFood(Main, 1, 30), Drop::Home);
    EXPECT_EQ(DropFood(Main, 3, 30), Drop::Home);
    EXPECT_EQ(DropFood(Main, 1, 2), Drop::Pass);
    EXPECT_EQ(DropFood(Main, 2, 30), Drop::Done);
    EXPECT_EQ(DropFood(Main, 3, 30), Drop::Move);  // it produces now
    EXPECT_FALSE(Merge().IsBoardItemExist(2, Main));
    EXPECT_EQ(OperateItem(Main, 30), Tap::Produced);
    EXPECT_TRUE(Merge().IsActiveItem(30, Main));
    EXPECT_FALSE(MergeManager::IsBuildEat(Cell(30), 1));  // hungry again
}

TEST_F(RulesTest, TimedOutputsComeOutNextToTheProducerOrWaitInside) {
    Fill(4);
    Put(10, 23);
    Merge().RemoveBoardItem(60, Main);
    EXPECT_EQ(ReleaseTimedOutputs(Main, 10), 0);
    EXPECT_EQ(OperateItem(Main, 10), Tap::Recharging);
    Pass(600);
    EXPECT_EQ(ReleaseTimedOutputs(Main, 10), 0);
    EXPECT_THAT(Merge().GetTimeProductItems(10, Main), ElementsAre(1, 1));
    EXPECT_EQ(OperateItem(Main, 10), Tap::Produced);  // far away
    EXPECT_EQ(Cell(60)->id, 1);
    EXPECT_EQ(OperateItem(Main, 10), Tap::BoardFull);
    Merge().RemoveBoardItem(11, Main);
    EXPECT_EQ(ReleaseTimedOutputs(Main, 10), 1);
    EXPECT_EQ(Cell(11)->id, 1);
    EXPECT_TRUE(Merge().GetTimeProductItems(10, Main).empty());
}

// ---- Tools

TEST_F(RulesTest, ToolsAskFirstAndLoseAUseOnlyWhenTheyAct) {
    Rows(
        R"({"id": 80, "type": 33, "next_level": -1, "booster_factor": 2}, {"id": 81, "type": 19, "next_level": -1, "booster_factor": 1},
        {"id": 82, "type": 30, "next_level": -1, "booster_factor": 2})");
    auto drop = [](int tool, int target, State state = State::open) {
        Put(0, tool);
        Put(1, target, state);
        for (auto rule : {DropOmnipotent, DropMagicWand, DropSplit, DropSpeedUp})
            if (Drop result = rule(Main, 0, 1); result != Drop::Pass) return result;
        return Drop::Pass;
    };
    struct Case {
        int tool, target;
        State state;
        Drop result;
    };
    for (Case c : {Case{40, 2, State::open, Drop::AskRaise},
                   {40, 4, State::open, Drop::Home},
                   {40, 2, State::locked, Drop::Home},
                   {40, 20, State::open, Drop::Home},
                   {40, -1, State::open, Drop::Move},
                   {80, 4, State::open, Drop::AskCopy},
                   {80, 2, State::bubble, Drop::Home},
                   {81, 2, State::open, Drop::AskSplit},
                   {81, 1, State::open, Drop::Home},
                   {82, 20, State::open, Drop::Move},
                   {82, 2, State::open, Drop::Move},
                   {1, 2, State::open, Drop::Pass}}) {
        SCOPED_TRACE(testing::Message() << c.tool << " on " << c.target);
        EXPECT_EQ(drop(c.tool, c.target, c.state), c.result);
    }

    drop(80, 4);
    EXPECT_TRUE(Use(Drop::AskCopy, Main, 0, 1));
    EXPECT_EQ(Cell(0)->boosterFactor, 1);
    EXPECT_TRUE(Use(Drop::AskCopy, Main, 0, 1));
    EXPECT_EQ(Board(), (Cells{{1, 4}, {8, 4}, {9, 4}}));
    EXPECT_FALSE(Use(Drop::AskCopy, Main, 0, 1));

    drop(81, 3);
    Merge().RemoveBoardItem(1, Main);  // gone while the player was thinking
    EXPECT_FALSE(Use(Drop::AskSplit, Main, 0, 1));
    Put(1, 3);
    EXPECT_TRUE(Use(Drop::AskSplit, Main, 0, 1));
    EXPECT_EQ(Merge().GetMergeItemCounts(Main), (Counts{{2, 2}, {4, 2}}));

    drop(40, 2);
    Merged merged;
    EXPECT_TRUE(Use(Drop::AskRaise, Main, 0, 1, &merged));
    EXPECT_EQ(merged.id, 3);

    drop(82, 20);
    Merge().RecordProductInfo(1, Main);
    Cell(1)->productCount = 3;
    EXPECT_EQ(DropSpeedUp(Main, 0, 1), Drop::AskSpeedUp);
    EXPECT_TRUE(Use(Drop::AskSpeedUp, Main, 0, 1));
    EXPECT_EQ(Merge().GetLeftProductTime(1, Main), 30);
    EXPECT_FALSE(Merge().IsBoardItemExist(0, Main));

    Fill(4);
    Put(0, 80);
    EXPECT_EQ(DropMagicWand(Main, 0, 1), Drop::NoRoom);
}

TEST_F(RulesTest, AMineShowsOneLayerAfterAnother) {
    Rows(R"({"id": 85, "type": 200, "output": [1, 2]}, {"id": 86, "type": 200, "output": [3]})");
    struct MineBoard : EventBoard {
        bool CanMine() const override { return true; }
        bool SpendHoe() override { return hoes-- > 0; }
        void QueueItem(int id, int) override { queued.push_back(id); }
        int hoes = 2;
        std::vector<int> queued;
    };
    auto event = std::make_shared<MineBoard>();
    Registry<EventBoardRow>::Add({Main, event});
    Fill(4);
    Put(10, 85)->replaceItems.Add(86);
    Put(11, 11, State::box)->unlockState = State::open;
    EXPECT_EQ(HitMine(Main, 10).result, Tap::BoardFull);
    Merge().RemoveBoardItem(60, Main);
    EXPECT_EQ(HitMine(Main, 10).result, Tap::Produced);
    EXPECT_EQ(Cell(60)->id, 1);
    EXPECT_THAT(event->queued, ElementsAre(2));
    EXPECT_EQ(Cell(10)->id, 86);
    Merge().RemoveBoardItem(60, Main);
    EXPECT_EQ(HitMine(Main, 10).result, Tap::Produced);
    EXPECT_FALSE(Merge().IsBoardItemExist(10, Main));
    EXPECT_TRUE(Merge().IsOpen(11, Main));
    Put(10, 85);
    Merge().RemoveBoardItem(60, Main);
    EXPECT_EQ(HitMine(Main, 10).result, Tap::NoEnergy);
}

// ---- Selling

TEST_F(RulesTest, TheLowestThingThatLeadsToNoOrderIsSpare) {
    Rows(R"({"id": 51, "type": 1, "level": 1, "in_line": 5, "next_level": 52, "sold_gold": 3},
            {"id": 52, "type": 1, "level": 2, "in_line": 5, "next_level": -1, "sold_gold": 5},
            {"id": 61, "type": 1, "level": 1, "in_line": 6, "next_level": -1, "sold_gold": 1, "sold_confirm": true},
            {"id": 71, "type": 1, "level": 3, "in_line": 7, "next_level": -1, "sold_gold": 2})");
    FakeOrders orders;
    SetLevel(2);
    Put(4, 2);   // cannot be sold
    Put(5, 61);  // is asked about
    EXPECT_EQ(FindSpare(Main), -1);
    for (auto [cell, id] : Cells{{6, 51}, {7, 52}, {8, 71}}) Put(cell, id);
    EXPECT_EQ(FindSpare(Main), 6);
    SetLevel(1);  // nothing can be sold yet
    EXPECT_EQ(FindSpare(Main), -1);
    SetLevel(2);
    orders.needed = {{51, 1}};
    EXPECT_EQ(FindSpare(Main), 7);
    orders.needed = {{52, 1}};
    EXPECT_EQ(FindSpare(Main), 8);
}

// ---- Hints

TEST_F(RulesTest, HintsClearWebsFirstAndKeepWhatOrdersWant) {
    for (int cell : {0, 5, 9}) Put(cell, 1);
    for (int cell : {20, 21}) Put(cell, 2);
    for (int cell : {30, 31}) Put(cell, 4);
    for (int cell : {40, 41}) Put(cell, 11, State::locked);
    using Pairs = std::vector<std::pair<int, int>>;
    EXPECT_EQ(CalculateAutoTip(Main, false), (Pairs{{0, 5}, {20, 21}}));
    Put(50, 11);
    EXPECT_EQ(CalculateAutoTip(Main, false), (Pairs{{40, 50}, {0, 5}, {20, 21}}));
    EXPECT_EQ(CalculateAutoTip(Main, false, 2).front(), std::pair(20, 21));
    FakeOrders orders;
    orders.needed = Counts{{1, 2}, {2, 0}};
    EXPECT_EQ(CalculateAutoTip(Main, true), (Pairs{{40, 50}, {20, 21}}));
    Put(51, 1);
    EXPECT_EQ(CalculateAutoTip(Main, true), (Pairs{{40, 50}, {0, 5}, {9, 51}, {20, 21}}));
}

TEST_F(RulesTest, HintsLeaveABoxAloneThatWouldHaveToWaitAnew) {
    Rows(R"({"id": 81, "type": 2, "in_line": 8, "next_level": 82, "active_cost": [4, 30]},
            {"id": 82, "type": 2, "in_line": 8, "next_level": -1})");
    for (int cell : {3, 4}) Put(cell, 81, State::time);
    EXPECT_EQ(CalculateAutoTip(Main, true).size(), 1);
    ASSERT_TRUE(StartBox(Main, 4));
    EXPECT_TRUE(CalculateAutoTip(Main, true).empty());
}
