#include <algorithm>

#include "GameTest.h"
#include "events/errands/combo/ComboManager.h"
#include "events/errands/combo/ComboPlayModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/MergeManager.h"
#include "platform/core/Clock.h"
#include "platform/scene/Node.h"
#include "sdk/api/APIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class ComboPlayTest : public GameTest {
protected:
    static constexpr const char* threeLines = R"(
        {"Id": 1, "GroupId": 1, "Order": 1, "ScoreNum": 30, "RewardId": 101, "RewardNum": 1},
        {"Id": 2, "GroupId": 1, "Order": 2, "ScoreNum": 40, "RewardId": -1, "RewardNum": 2},
        {"Id": 3, "GroupId": 1, "Order": 3, "ScoreNum": 50, "RewardId": 101, "RewardNum": 100})";

    static ComboPlayModel& Jig() { return ComboPlayModel::Instance(); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
    static void Merge() { BoardHooks::Instance().merged.RaiseRange(MergedOrder::Combo, MergedOrder::Combo, 0, 0, {}); }

    // A merge has 10 points, the second of a row 13 and all later ones 20. The lines take 30, 40 and 50 points, and pay
    // 1 gem, two minutes of double production and 100 gems.
    void Begin(const std::string& lines = threeLines) {
        StartGame();
        EventTrials::RaiseLevelFor(Jig());
        EventTrials::Schedule(Jig(), {.config = R"({
            "comboplayglobal": [{"Id": 1, "BaseScore": 10, "OpenTime": 20}],
            "comboplaycombo": [{"Id": 1, "ComboCount": 1, "Time": 9, "ScoreMultiples": 1},
                               {"Id": 2, "ComboCount": 2, "Time": 5, "ScoreMultiples": 1.25},
                               {"Id": 3, "ComboCount": 3, "Time": 2, "ScoreMultiples": 2}],
            "comboplaystage": [)" + lines + "]}"});
        Play("option gems 0");
    }
};

TEST_F(ComboPlayTest, MergesInARowCountMoreUntilOneIsLate) {
    Begin();
    Merge();
    EXPECT_EQ(Jig().Storage().scoreNum, 0) << "the player has not joined";
    Jig().Join();
    Merge();
    Play("run 4.9");
    Merge();
    EXPECT_EQ(Jig().Storage().scoreNum, 23);
    Play("run 2.1");
    EXPECT_FALSE(ComboManager::Instance().IsComboState()) << "the third has two seconds";
    Merge();
    EXPECT_EQ(Gems(), 1);
    EXPECT_EQ(Jig().Storage().scoreNum, 3);
}

TEST_F(ComboPlayTest, OneMergeMayFillSeveralLinesAndTheTuneBeginsAgain) {
    Begin();
    Jig().Join();
    Jig().AddPoints(30 + 40 + 50 + 30 + 7, 0, {});
    EXPECT_EQ(Gems(), 102);
    EXPECT_EQ(Jig().CurStageConfig()->Id, 2);
    EXPECT_EQ(Jig().Storage().scoreNum, 7);
}

// The extra one lies on the board while there is room, and waits in the reward queue otherwise.
TEST_F(ComboPlayTest, ProducersGiveEverythingTwiceForAWhile) {
    constexpr auto board = MergeBoardEnum::Main;
    Begin();
    GoToBoard();
    Jig().Join();
    Jig().AddPoints(70, 0, {});
    MergeManager& merge = MergeManager::Instance();
    const EnergyTap tap{.board = board, .cell = 30, .outputId = 11001};
    auto produce = [&] {
        BoardHooks::Instance().energyTapped.RaiseRange(EnergyTapOrder::Combo, EnergyTapOrder::Combo, tap);
    };
    const int free = MergeManager::LeftEmptyGridCount(board), waiting = merge.GetRewardCount(board);
    for (int i = 0; i <= free; ++i) produce();
    EXPECT_TRUE(merge.MergeBoardIsFull(board));
    EXPECT_EQ(merge.GetRewardCount(board), waiting + 1);

    Play("clock +121");
    produce();
    EXPECT_EQ(merge.GetRewardCount(board), waiting + 1);
}

TEST_F(ComboPlayTest, DoubleProductionThatBeginsRightAfterANightLastsItsWholeTime) {
    const auto answer = [] { APIManager::Instance().SaveServerTime(static_cast<uint64_t>(Clock::DeviceMs())); };
    Begin();
    answer();
    Play("clock +36000");
    Jig().Join();
    Jig().AddPoints(70, 0, {});
    answer();
    EXPECT_TRUE(Jig().IsDoubleProductTime());
}

// A badge that is hidden while it appears must not stay small.
TEST_F(ComboPlayTest, AfterALoginTheStaveStillTellsThatEverythingComesTwice) {
    Begin();
    GoToBoard();
    Jig().Join();
    Jig().AddPoints(70, 0, {});
    Play("run 5", "option logout", "run 2", "option home", "run 1");
    EventTrials::Schedule(Jig(), {});
    Play("run 2", "option board", "run 2");
    ASSERT_TRUE(Jig().IsDoubleProductTime());
    const Node& badge = Find(UINameConst::MergeMain, "Root/ComboGroup/Middle/DoubleGroup");
    EXPECT_TRUE(badge.IsActive());
    EXPECT_FLOAT_EQ(badge.LocalScale().x, 1);
}

TEST_F(ComboPlayTest, ALongTuneOpensAtTheLineInPlay) {
    std::string lines;
    for (int i = 1; i <= 12; ++i) {
        const std::string id = std::to_string(i);
        lines += (i > 1 ? ", " : "") + (R"({"Id": )" + id + R"(, "Order": )" + id);
        lines += R"(, "GroupId": 1, "ScoreNum": 30, "RewardId": 101, "RewardNum": 1})";
    }
    Begin(lines);
    GoToBoard();
    Jig().Join();
    Jig().AddPoints(30 * 8, 0, {});
    Play("run 2", "tap Merge/MergeMain Root/ComboGroup/Middle", "run 1");
    const Node& list = Find(UINameConst::MergeMain, "Root/ComboGroup/Middle/ComboTip/Scroll View/Viewport");
    const auto rows = list.Child("Content").Children();
    const auto current = std::ranges::find_if(rows, [](const Node* row) { return row->Child("OnBG").IsActive(); });
    ASSERT_NE(current, rows.end());
    const float place = list.ToLocal((*current)->Position()).x;
    EXPECT_GT(place, list.LocalRect().x);
    EXPECT_LT(place, list.LocalRect().Right());
}

TEST_F(ComboPlayTest, WhoDancedIsThankedAlsoIfTheRunEndsDuringTheJig) {
    Begin();
    EXPECT_FALSE(Jig().CanShowJoinEnd());
    Jig().SetTempEndTime(0);
    Play("run 1.1");
    EXPECT_FALSE(Jig().CanShowJoinEnd()) << "the player did not dance";
    Jig().Join();
    EXPECT_TRUE(Jig().CanShowJoinEnd());
    EXPECT_FALSE(Jig().CanShowJoinEnd());
}

// A save from another device may hold lines that were filled there but never paid.
TEST_F(ComboPlayTest, WhatWasNeverPaidIsPaidOnce) {
    Begin();
    Jig().Join();
    Jig().AddPoints(30, 0, {});
    for (int line : {2, 3, 1}) Jig().Storage().completeList.Add(line);
    Jig().InitServerDataFinish();
    Jig().InitServerDataFinish();
    EXPECT_EQ(Gems(), 102);
}

TEST_F(ComboPlayTest, ATextInWhichMergesBringNothingChangesNothing) {
    Begin();
    EventTrials::Schedule(Jig(), {.end = 7200, .config = R"({
        "comboplayglobal": [{"Id": 1, "OpenTime": 20}],
        "comboplaycombo": [{"Id": 1, "ComboCount": 1, "Time": 9, "ScoreMultiples": 1}],
        "comboplaystage": [{"Id": 1, "GroupId": 1, "Order": 1, "ScoreNum": 30, "RewardId": 101, "RewardNum": 5}]})"});
    Jig().Join();
    Merge();
    EXPECT_EQ(Jig().Storage().scoreNum, 10);
}

}
