#include <algorithm>
#include <regex>
#include <string>
#include <vector>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/racing/energy/EnergyRaceConfigManager.h"
#include "events/racing/energy/EnergyRaceModel.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "protocol/activity.pb.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

using Climber = EnergyRaceModel::Ladder::Racer;

class EnergyRaceTest : public GameTest {
protected:
    static EnergyRaceModel& Hay() { return EnergyRaceModel::Instance(); }
    static StorageEnergyRace& Record() { return Hay().Storage(); }

    void Join() {
        StartGame();
        EventTrials::StartAndJoin(Hay());
    }
    static void Score(int points) { Hay().AddScore({points}); }
    static void WinLevel() {
        Score(Hay().CurrentEnergyRaceReward()->Collect);
        Hay().TakeResult();
        Hay().JoinOrInitRacing();
    }
    // Lets so many robots finish at once.
    static void Finish(int robots) {
        for (const Climber& racer : Record().playerList) {
            if (racer->isMe || robots-- <= 0) continue;
            racer->addScoreList.Clear();
            racer->addScoreList.Set(1, 1000);
        }
        Hay().CheckRobotScoreUpdate();
    }
    static size_t TimelineEntries() {
        size_t count = 0;
        for (const auto& [run, record] : SavedHome().energyRace)
            for (const Climber& racer : record->playerList) count += racer->addScoreList.Count();
        return count;
    }
    void KillAndReturn() {
        QuitGame();
        StartGame();
        EventTrials::Schedule(Hay(), {});
    }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
};

TEST_F(EnergyRaceTest, ThoseWhoLeadTakeThePlacesThatAWinnerLeaves) {
    Join();
    EXPECT_GT(TimelineEntries(), 0u);
    Finish(3);
    EXPECT_EQ(Hay().GetFreePlaces(), 17);
    EXPECT_EQ(Hay().GetProgress().Text(), "3/20");
    Score(50);
    EXPECT_EQ(Hay().GetFreePlaces(), 0);
    EXPECT_EQ(Hay().TakeResult()->rank, 3);
    EXPECT_FALSE(Hay().TakeResult());
    EXPECT_EQ(TimelineEntries(), 0u);

    Hay().JoinOrInitRacing();
    EXPECT_EQ(Record().playerList.Count(), 20u);
    EXPECT_EQ(Hay().GetCurrentIndex(), 1);
    std::vector<int> seats;
    for (const Climber& racer : Record().playerList) {
        seats.push_back(racer->seat);
        EXPECT_EQ(racer->addScoreList.IsEmpty(), racer->isMe);
    }
    std::ranges::sort(seats);
    EXPECT_EQ(std::ranges::unique(seats).begin(), seats.end());
}

TEST_F(EnergyRaceTest, ALossBeginsANewLadderAndAWonOneCounts) {
    Join();
    for (int level = 0; level < 4; ++level) WinLevel();
    EXPECT_EQ(Record().roundNum, 1);
    EXPECT_EQ(Hay().GetCurrentIndex(), 0);
    EXPECT_EQ(Record().playerList.Count(), 30u);
    WinLevel();

    int gems = Gems(), energy = UserData::Instance().GetRes(UserData::Energy);
    Finish(12);
    EXPECT_FALSE(Hay().TakeResult()->isWon);
    Score(500);
    Hay().JoinOrInitRacing();
    EXPECT_EQ(Gems(), gems);
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Energy), energy);
    EXPECT_EQ(Hay().GetCurrentIndex(), 0);
    EXPECT_EQ(Record().roundNum, 0);
    EXPECT_EQ(Hay().GetCurrentLevel().have, 0);
}

TEST_F(EnergyRaceTest, ThePrizeSurvivesAKillAtAnyStepOfTheEnding) {
    Join();
    WinLevel();
    WinLevel();
    int gems = Gems();
    Hay().TryOpenMain();
    Run(1.5);
    Score(225);  // wins five gems
    for (double told : {0.0, 0.8}) {
        Run(told);
        KillAndReturn();
        Run(2);
        Score(1);  // The climb has gone on by itself.
        EXPECT_EQ(Hay().GetCurrentIndex(), 3);
        EXPECT_EQ(Hay().GetCurrentLevel().have, told > 0 ? 2 : 1);
        EXPECT_EQ(Gems(), gems + 5);
    }
}

TEST_F(EnergyRaceTest, WhoeverLogsOutWhileTheirWinIsShownGoesOnWithTheNextLevel) {
    StartGame(Network::LocalServers);
    Play("option board", "option level 12", "option guide-finish", "server event energy_race", "run 2",
         "option event-join energy_race");
    Hay().TryOpenMain();
    Run(1);
    Score(50);
    Play("run 0.3", "option logout", "run 1", "option home", "run 2");
    EXPECT_TRUE(Hay().IsJoinRacing());
    EXPECT_EQ(Hay().GetCurrentIndex(), 1);
}

TEST_F(EnergyRaceTest, AWonLevelIsPaidAtTheEndAndNoRobotStaysInTheSave) {
    Join();
    WinLevel();
    WinLevel();
    int gems = Gems();
    Score(225);
    Play("clock +300000");
    Hay().UpdateActivityState();
    EXPECT_EQ(Gems(), gems + 5);
    EXPECT_EQ(TimelineEntries(), 0u);

    QuitGame();
    StartGame();
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_TRUE(SavedHome().energyRace.IsEmpty());
    EXPECT_EQ(Gems(), gems + 5);
}

TEST_F(EnergyRaceTest, AnAbsentPlayerLosesToTheFirstFinishers) {
    Join();
    Play("clock +80000");
    Hay().CheckRobotScoreUpdate();
    EXPECT_EQ(Record().doneList.Count(), 20u);
    EXPECT_GE(Hay().TakeResult()->rank, 20);
}

TEST_F(EnergyRaceTest, OnlyWholeCoefficientsCount) {
    StartGame();
    Config::EnergyRaceConfigManager::Instance().EnergyRaceConfigList.Read(R"([{"Id": 1, "Coefficient": 1.9}])");
    EXPECT_EQ(Hay().ScoreOf(3), 3);
}

TEST_F(EnergyRaceTest, WhoeverHasNoLadderOfTheirGroupClimbsThatOfAnother) {
    StartGame();
    auto& sheets = Config::EnergyRaceConfigManager::Instance();
    sheets.InitConfig();
    std::string levels;
    for (int order = 1; order <= 4; ++order)
        levels +=
            Format(R"({0}{{"Id": {1}, "Order": {1}, "Group": 3, "Collect": 50, "RewardRank": 3, "RewardType": {2}}})",
                   order > 1 ? "," : "", order, order == 4 ? 2 : 1);
    sheets.EnergyRaceRewardList.Read("[" + levels + "]");
    EXPECT_EQ(SheetTexts::SlipIn(sheets), "");
    for (int group : {0, 3, 7}) EXPECT_EQ(sheets.LadderOf(group).size(), 4u) << group;
    sheets.EnergyRaceRewardList.Read("[" + levels.substr(0, levels.rfind(",{")) + "]");
    EXPECT_NE(SheetTexts::SlipIn(sheets), "") << "a ladder has four levels";
}

TEST_F(EnergyRaceTest, ANewTextThatRenumbersTheLevelsTakesNeitherThePlaceNorThePrize) {
    Join();
    WinLevel();
    WinLevel();
    const int gems = Gems();
    Score(Hay().CurrentEnergyRaceReward()->Collect);  // wins five gems
    Hay().MoveHeadsUp();                              // as the window does that is just closing
    const std::string levels = "Configs/EnergyRace/energyrace/energyracereward";
    JsonValue sheets = SheetTexts::LoadBuiltIn(Hay());
    for (size_t row = 0; row < sheets[levels].Count(); ++row)
        sheets = SheetTexts::SetCell(sheets, levels, row, "Id", static_cast<int>(row) + 901);
    EventTrials::Schedule(Hay(), {.end = 7200, .config = SheetTexts::ToText(sheets)});
    ASSERT_EQ(SheetTexts::FindOther(sheets), "");
    EXPECT_EQ(Hay().GetCurrentIndex(), 2);
    EXPECT_TRUE(Hay().TakeResult()->isWon);
    EXPECT_EQ(Gems(), gems + 5);
    Hay().JoinOrInitRacing();
    EXPECT_EQ(Hay().GetCurrentIndex(), 3);
}

TEST_F(EnergyRaceTest, ALevelThatIsWonWhileTheWindowClosesIsToldByTheNextOne) {
    Join();
    Hay().TryOpenMain();
    Run(1.5);
    UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIEnergyRaceMain)->AnimCloseWindow();
    Run(0.04);
    Score(Hay().CurrentEnergyRaceReward()->Collect);
    Run(0.3);
    EXPECT_TRUE(Hay().HasResultWaiting());
    Hay().TryOpenMain();
    Run(6);
    EXPECT_EQ(Hay().GetCurrentIndex(), 1);
}

TEST_F(EnergyRaceTest, AWindowThatHasJustClosedTakesNoResult) {
    Join();
    Hay().TryOpenMain();
    Run(1.5);
    Score(Hay().CurrentEnergyRaceReward()->Collect);
    UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIEnergyRaceMain)->OnBack();
    Run(0.3);
    EXPECT_TRUE(Hay().HasResultWaiting());
}

// --- The heads

struct HeapCase {
    int finished;
    bool isWon, isLost;
    std::vector<int> seats;  // taken on the next bale
};

TEST(EnergyRaceSeatsTest, TheFinishersShareTheSeatsAboveInProportion) {
    for (const HeapCase& heap :
         {HeapCase{0, false, false, {}}, HeapCase{5, false, false, {1, 2}}, HeapCase{7, false, false, {1, 2}},
          HeapCase{8, false, false, {1, 2, 3}}, HeapCase{20, true, false, {0, 1, 2, 3, 4, 5, 6, 7}},
          HeapCase{20, false, true, {0, 1, 2, 3, 4, 5, 6, 7}}}) {
        Sdk::StorageEnergyRace record;
        EnergyRaceSeats seats(record.raceLevel);
        seats.Begin(std::vector<int>(29, 2));
        EnergyRaceSeats::Climb climb{.finished = heap.finished, .places = 20, .isLost = heap.isLost};
        if (heap.isWon) climb.mySeat = 0;
        std::vector<int> taken;
        for (const EnergyRaceSeats::Move& move : seats.MoveUp(0, climb)) taken.push_back(move.toSeat);
        EXPECT_EQ(taken, heap.seats) << heap.finished;
        EXPECT_TRUE(seats.MoveUp(0, climb).empty());
    }
}

TEST(EnergyRaceSeatsTest, ThePodiumSeatsThePlayerByRank) {
    Sdk::StorageEnergyRace record;
    EnergyRaceSeats seats(record.raceLevel);
    record.raceLevel.GetOrAdd(3)->occupationSeats.AddRange(std::vector{0, 1, 2, 3, 4});
    record.raceLevel.GetOrAdd(3)->occupationIcons.AddRange(std::vector{EnergyRaceSeats::MyHead, 5, 6, 7, 8});
    seats.MoveUp(3, {.finished = 1, .places = 3});
    seats.MoveUp(3, {.finished = 3, .places = 3, .mySeat = 1});
    EXPECT_EQ(record.raceLevel.Get(4)->occupationSeats.Copy(), (std::vector{0, 1, 2}));
    EXPECT_EQ(record.raceLevel.Get(4)->occupationIcons.Copy(), (std::vector{5, EnergyRaceSeats::MyHead, 6}));
}

}
