#include "GameTest.h"
#include "events/errands/sweet_machine/CandyModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

class CandyTest : public GameTest {
protected:
    static CandyModel& Machine() { return CandyModel::Instance(); }
    static int Owned(int id) { return UserData::Instance().GetRes(id); }
    static void Tap(int doublings) { Machine().AddEnergy({.energy = 1, .doublings = doublings}); }

    // The first heart costs 2 energy, the others cost 5. The first card pays a gem, the second a coin, once each.
    static std::string Text(const std::string& turns, const std::string& round = "1, 2") {
        const std::string rest = R"("candyrewadid": [{"Id": 1, "ResId": 934}, {"Id": 2, "ResId": 935},
                {"Id": 3, "ResId": 936}, {"Id": 4, "ResId": 937}],
            "candyconfig": [{"Id": 1, "GroupId": 1, "CreatePrice": [2, 5], "CreateRound": [0, 1], "ConsumeNum": 1}],
            "candyrandomgroupconfig": [{"Id": 7, "GroupId": 1, "Card1": [101, 1], "Card2": [102, 1],
                "Card3": [201, 0], "Card4": [201, 0], "OutputId": [)";
        return "{" + rest + round + R"(]}], "candyrandomoutputconfig": )" + turns + "}";
    }
    void Begin(const std::string& turns) {
        StartGame();
        EventTrials::RaiseLevelFor(Machine());
        EventTrials::Schedule(Machine(), {.config = Text(turns)});
        Play("option gems 0", "option coins 0");
        Machine().Storage().curScore = 0;
    }
};

TEST_F(CandyTest, EnergyBringsHeartsAtRisingPricesAndOneATap) {
    Begin(R"([{"Id": 1, "OutputId": [1, 1, 2]}, {"Id": 2, "OutputId": [1, 2, 2]}])");
    Tap(0);
    EXPECT_EQ(Machine().GetScore(), 0);
    Tap(3);  // at eight times
    EXPECT_EQ(Machine().GetScore(), 1);
    EXPECT_EQ(Machine().ToNextHeart(), (Progress{7, 5}));
    Tap(0);
    EXPECT_EQ(Machine().GetScore(), 2);
    EXPECT_EQ(Machine().ToNextHeart(), (Progress{3, 5}));
}

TEST_F(CandyTest, ATesterCannotChooseARoundThatTheSheetsLack) {
    Begin(R"([{"Id": 1, "OutputId": [1, 1, 2]}, {"Id": 2, "OutputId": [1, 2, 2]}])");
    Play("option CandyGroupId 999999");
    Machine().AddScore(1);
    EXPECT_TRUE(Machine().LuckyDraw());
}

TEST_F(CandyTest, ATurnPaysFullCardsAtOnceAndTheLastOneBeginsTheNextRound) {
    Begin(R"([{"Id": 1, "OutputId": [1, 1, 2]}, {"Id": 2, "OutputId": [1, 2, 2]}])");
    EXPECT_FALSE(Machine().LuckyDraw()) << "without a heart";
    Machine().AddScore(2);
    EXPECT_FALSE(Machine().LuckyDraw()->endsRound);
    EXPECT_EQ(Owned(UserData::Diamond) + Owned(UserData::Coin), 0);
    EXPECT_TRUE(Machine().LuckyDraw()->endsRound);
    EXPECT_EQ(Owned(UserData::Diamond), 1);
    EXPECT_EQ(Owned(UserData::Coin), 1);
    EXPECT_EQ(Machine().GetCurrentRound(), 2);
    EXPECT_EQ(Machine().GetCandyNum(UserData::Candy1), 0);
    EXPECT_EQ(Machine().GetCardReward(UserData::Candy1), 1);
}

TEST_F(CandyTest, ARoundEndsAlsoWithoutAFullCard) {
    Begin(R"([{"Id": 1, "OutputId": [1, 2, 3]}, {"Id": 2, "OutputId": [1, 2, 4]}])");
    Machine().AddScore(3);
    Machine().LuckyDraw();
    EXPECT_TRUE(Machine().LuckyDraw()->endsRound);
    EXPECT_TRUE(Machine().LuckyDraw()) << "the machine is full again";
    EXPECT_EQ(Machine().GetScore(), 0);
}

// Three of four turns are made when the new sheets come, which have two.
TEST_F(CandyTest, ARoundThatHasBecomeShorterIsOver) {
    const std::string turns = R"([{"Id": 1, "OutputId": [3, 4, 3]}])";
    for (bool isClosed : {false, true}) {
        SCOPED_TRACE(isClosed);
        const std::string run = isClosed ? "closed" : "open";
        if (!isClosed) Begin(turns);
        EventTrials::Schedule(Machine(), {.id = run, .config = Text(turns, "1, 1, 1, 1")});
        Machine().AddScore(10);
        for (int i = 0; i < 3; ++i) EXPECT_FALSE(Machine().LuckyDraw()->endsRound);
        if (isClosed) RestartGame();
        EventTrials::Schedule(Machine(), {.id = run, .end = 7200, .config = Text(turns, "1, 1")});
        EXPECT_EQ(Machine().GetCurrentRound(), 2);
        EXPECT_TRUE(Machine().LuckyDraw());
    }
}

// The last turn of a round, whose run ends while the ball lies there to be opened.
TEST_F(CandyTest, NobodyIsInvitedToAFullMachineOnceTheRunIsOver) {
    Begin(R"([{"Id": 1, "OutputId": [1, 2, 3]}])");
    EventTrials::Schedule(Machine(), {.end = 7200, .config = Text(R"([{"Id": 1, "OutputId": [1, 2, 3]}])", "1")});
    for (bool endsEarly : {false, true}) {
        SCOPED_TRACE(endsEarly);
        Machine().AddScore(1);
        Machine().OpenMainPopup();
        Frame(1);
        GuideSubSystem::Instance().CloseCurrent();
        Play("tap Activity/Candy/UIPopupCandyMain Root/Button", "until window Activity/Candy/UICandyOpenBox");
        if (endsEarly) EventTrials::Schedule(Machine(), {.end = 1});
        Play("run 1.2", "tap Activity/Candy/UICandyOpenBox Root/ButtonClose", "run 4");
        const bool isInvited = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupCandyRounds);
        EXPECT_EQ(isInvited, !endsEarly);
        if (isInvited) Play("back", "run 1", "back", "run 1");
    }
}

TEST_F(CandyTest, TheMeterOnTheBoardMovesWithTheTap) {
    Begin(R"([{"Id": 1, "OutputId": [1, 2, 3]}, {"Id": 2, "OutputId": [1, 2, 4]}])");
    Machine().Storage().totalScore = 1;  // the next heart costs 5 energy
    Play("option board", "option cell 33=100004", "option energy 50", "run 2", "tap cell 33");
    for (const char* meter : {"1/5", "2/5", "3/5", "4/5"})
        Play("tap cell 33", "run 0.32", Format(R"(expect texts has "{0}")", meter));
}

// The lesson waits while another event's is fresh, but the player need not.
TEST_F(CandyTest, WhoeverTurnsBeforeTheLessonNeedsItNoMore) {
    Begin(R"([{"Id": 1, "OutputId": [1, 2, 3]}, {"Id": 2, "OutputId": [1, 2, 4]}])");
    Machine().AddScore(1);
    Machine().OpenMainPopup();
    Frame(1);
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.CloseCurrent();
    EXPECT_FALSE(guide.HasLearned(CandyPlay));
    Play("tap Activity/Candy/UIPopupCandyMain Root/Button");
    EXPECT_EQ(Machine().GetScore(), 0);
    EXPECT_TRUE(guide.HasLearned(CandyPlay));
}

}
