#include "GameTest.h"
#include "events/errands/prescription/StageRewardModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/TaskProgress.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "protocol/activity.pb.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

class StageRewardTest : public GameTest {
protected:
    using TaskEnum = StageRewardModel::TaskEnum;
    static StageRewardModel& Doctor() { return StageRewardModel::Instance(); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }

    // Day n pays 10^(n-1) gems, and the soup 10,000. Each day has one task. They ask for coins, gems, coins and a card
    // of level 2, always one more than a day before. Nothing counts a second task of the first day.
    static std::string Text() {
        std::string rewards, tasks;
        const int types[] = {4, 7, 4, 102};
        for (int day = 1, gems = 1; day <= 5; ++day, gems *= 10) {
            rewards += Format(R"({0}{{"Id":{1},"GroupId":1,"Stage":{1},"RewardId":[101],"RewardNum":[{2}]}})",
                              day == 1 ? "" : ",", day, gems);
            if (day < 5)
                tasks += Format(R"({0}{{"Id":{1},"GroupId":1,"Stage":{1},"Type":{2},"Number":{1}}})",
                                day == 1 ? "" : ",", day, types[day - 1]);
        }
        tasks += R"(,{"Id":9,"GroupId":1,"Stage":1,"Type":6,"Number":1})";
        return Format(R"({{"stagerewardtask":[],"stagerewards":[{0}],"stagerewardtask1":[{1}]}})", rewards, tasks);
    }
    void Begin() {
        StartGame();
        EventTrials::RaiseLevelFor(Doctor());
        EventTrials::Schedule(Doctor(), {.config = Text()});
        Play("option gems 0");
    }
    static bool Tick(int day) {
        StageRewardModel::Paid paid;
        return Doctor().AddRewardTask(*Doctor().GetCurrentStateTask(day).front(), paid);
    }
};

TEST_F(StageRewardTest, DaysPayInTheirOrderAndTheLastOnePaysTheEndToo) {
    Begin();
    UserData::Instance().AddRes(UserData::Coin, 3, {});
    EXPECT_EQ(Doctor().CountReady(), 1);
    EXPECT_FALSE(Tick(3)) << "its day has not come";
    EXPECT_TRUE(Tick(1));
    EXPECT_FALSE(Tick(1));
    EXPECT_EQ(Gems(), 1);

    // A gem spent and a level of a hunt count alike, and cards by their level.
    UserData::Instance().ConsumeRes(UserData::Diamond, 1, {});
    EXPECT_FALSE(Tick(2));
    taskProgress.Post(TaskType::FinishHunt, 1, 1);
    taskProgress.Post(TaskType::CollectCard, 2, 4);
    taskProgress.Post(TaskType::CollectCard, 9, 4);
    Play("run 0.1");
    EXPECT_TRUE(Tick(2) && Tick(3));
    EXPECT_EQ(Gems(), 110);
    EXPECT_TRUE(Tick(4));
    EXPECT_EQ(Gems(), 11110);
    EXPECT_FALSE(Doctor().IsPlaying());
}

// Nothing is left to do then.
TEST_F(StageRewardTest, AListWhoseSoupIsUnknownEndsWithItsLastDay) {
    Begin();
    std::string text = Text();
    text.replace(text.find("101", text.find(R"("Stage":5)")), 3, "987654");
    EventTrials::Schedule(Doctor(), {.end = 7200, .config = text});
    Doctor().AddCompletedTask(TaskEnum::GoldType, 3);
    Doctor().AddCompletedTask(TaskEnum::DiamondType, 2);
    taskProgress.Post(TaskType::CollectCard, 2, 4);
    Play("run 0.1");
    for (int day = 1; day <= 4; ++day) {
        EXPECT_TRUE(Doctor().IsPlaying());
        EXPECT_TRUE(Tick(day));
    }
    EXPECT_FALSE(Doctor().IsPlaying());
    EXPECT_EQ(Gems(), 1111);
}

TEST_F(StageRewardTest, TheListsOfAnotherGroupGoOnAtTheSameDay) {
    Begin();
    Doctor().AddCompletedTask(TaskEnum::GoldType, 1);
    EXPECT_TRUE(Tick(1));
    std::string text = Text();
    for (size_t at = 0; (at = text.find(R"("GroupId":1)", at)) != std::string::npos;) text[at += 10] = '7';
    for (size_t at = 0; (at = text.find(R"("Id":)", at)) != std::string::npos;) text.insert(at += 5, "9");
    EventTrials::Schedule(Doctor(), {.end = 7200, .config = text});
    EXPECT_EQ(Doctor().CurrentStage(), 2);
    Doctor().AddCompletedTask(TaskEnum::DiamondType, 2);
    EXPECT_TRUE(Tick(2));
    EXPECT_EQ(Gems(), 11);
}

TEST_F(StageRewardTest, WhatIsDoneButNotTickedOffIsPaidAtTheEnd) {
    Begin();
    Doctor().AddCompletedTask(TaskEnum::GoldType, 3);
    Doctor().AddCompletedTask(TaskEnum::DiamondType, 1);  // one is missing, so the third day does not count
    Play("clock +300000");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Gems(), 1);
}

// A day may pay nothing, or something that only a later version knows.
TEST_F(StageRewardTest, ADayWithoutAPrizeDoesNotHoldBackTheOthers) {
    Begin();
    std::string text = Text();
    text.replace(text.find("101"), 3, "987654");
    EventTrials::Schedule(Doctor(), {.end = 7200, .config = text});
    Doctor().AddCompletedTask(TaskEnum::GoldType, 1);
    Doctor().AddCompletedTask(TaskEnum::DiamondType, 2);
    Play("clock +300000");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Gems(), 10);
}

}
