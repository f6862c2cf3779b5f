#include "GameTest.h"
#include "events/hunts/pond/FishPondCleanupModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeManager.h"
#include "platform/core/Format.h"
#include "sdk/storage/StorageManager.h"

using namespace Game;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

constexpr int Lily = UserData::Fishpond_token;

class FishPondCleanupTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        GoToBoard();
        EventTrials::StartAndJoin(Pond());
        Pond().RevealBoard();
    }
    static FishPondCleanupModel& Pond() { return FishPondCleanupModel::Instance(); }
    static int Count(int resource) { return UserData::Instance().GetRes(resource); }
    static void TidyAllBut(const std::vector<int>& rest) {
        for (int cell = 0; cell < PondLines::Cells; ++cell)
            Pond().GetBoard()->items[static_cast<size_t>(cell)]->state = std::ranges::count(rest, cell) == 0;
    }
};

TEST_F(FishPondCleanupTest, TheItemIsTakenBeforeItCounts) {
    const int item = Pond().ItemOf(0), energy = Count(UserData::Energy);
    EXPECT_TRUE(Pond().IsTaskNeedItem(item));
    EXPECT_FALSE(Pond().IsTaskNeedItem(Lily));
    EXPECT_FALSE(Pond().TurnIn(0, false));
    EXPECT_FALSE(Pond().IsCanGet());

    Play("option cell 24=" + std::to_string(item), "option cell 25=" + std::to_string(item));
    EXPECT_TRUE(Pond().IsCanGet());
    EXPECT_TRUE(Pond().TurnIn(0, false));
    EXPECT_EQ(MergeManager::Instance().GetMergeItemCounts(MergeBoardEnum::Main).Get(item), 1);
    EXPECT_EQ(Count(UserData::Energy), energy + 4);
    EXPECT_FALSE(Pond().TurnIn(0, false)) << "a cell asks once";
    EXPECT_EQ(MergeManager::Instance().GetMergeItemCounts(MergeBoardEnum::Main).Get(item), 1);

    Run(0.1);
    KillGame();
    RestartKilledGame();
    EventTrials::Schedule(Pond(), {});
    EXPECT_TRUE(Pond().IsTidy(0));
}

TEST_F(FishPondCleanupTest, LiliesStandInForAnItem) {
    UserData::Instance().AddRes(Lily, 5, {});
    EXPECT_TRUE(Pond().TurnIn(12, true));  // costs four
    EXPECT_FALSE(Pond().TurnIn(3, true));  // would cost two
    EXPECT_EQ(Count(Lily), 1);
    EXPECT_EQ(Pond().CountTidy(), 1);
}

TEST_F(FishPondCleanupTest, EachLineThroughACellPays) {
    struct {
        std::vector<int> open;
        int cell;
        size_t lines, rewards;  // one for the cell, one for each line, two for the whole first pond
    } cases[] = {{{0, 1, 5, 6}, 6, 0, 1}, {{7, 1, 2}, 7, 1, 2},        {{12, 1}, 12, 4, 5},
                 {{4, 0}, 4, 2, 3},       {{2, 10, 14, 22}, 12, 2, 3}, {{12}, 12, 1, 1 + 4 + 2}};
    for (const auto& [open, cell, lines, rewards] : cases) {
        TidyAllBut(open);
        EXPECT_THAT(Pond().GetLine(cell), SizeIs(lines)) << cell;
        EXPECT_THAT(Pond().GetTurnInReward(cell), SizeIs(rewards)) << cell;
    }
    TidyAllBut({3, 24});
    EXPECT_THAT(Pond().GetLine(3), ElementsAre(ElementsAre(3, 8, 13, 18, 23), ElementsAre(0, 1, 2, 3, 4)));
}

TEST_F(FishPondCleanupTest, PondsFollowOneAnotherUntilTheLast) {
    UserData::Instance().AddRes(Lily, 100, {});
    for (int pond = 1; pond <= 3; ++pond) {
        EXPECT_TRUE(Pond().IsAvailable());
        EXPECT_FALSE(pond > 1 && Pond().IsOpen(7)) << "fog lies over a new pond";
        Pond().RevealBoard();
        TidyAllBut({7});
        EXPECT_TRUE(Pond().TurnIn(7, true)->isPondTidy);
        EXPECT_EQ(Pond().GetCleanupLevel(), pond);
    }
    EXPECT_FALSE(Pond().IsAvailable());
    EXPECT_EQ(Pond().CountTidy(), PondLines::Cells);
    EXPECT_FALSE(Pond().TurnIn(7, true));
    Run(2);
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupFishPondCleanupEnd)) << "also for whoever has left the pond at once";
}

// All ponds but the first may have more columns.
std::string SheetsWith(int ponds, int item, const std::string& later = "") {
    std::string rows, cells;
    for (int level = 0; level < ponds; ++level) {
        rows += Format(R"({0}{{{1} "Id": {2}, "Level": {3}}})", level > 0 ? "," : "", level > 0 ? later : "", level + 1,
                       level);
        for (int cell = 0; cell < PondLines::Cells; ++cell)
            cells += Format(R"({0}{{"Id": {1}, "Level": {2}, "Index": {3}, "ItemId": {4}, "Fishpondtoken": 2}})",
                            cells.empty() ? "" : ",", level * PondLines::Cells + cell + 1, level, cell, item);
    }
    return Format(R"({{"fishpondcleanupconfig": [{0}], "fishpondcleanupboard": [{1}]}})", rows, cells);
}

// They may also pay nothing for a line.
TEST_F(FishPondCleanupTest, PadsFollowTheSheetsOfARunThatChanges) {
    constexpr int other = 11405;
    UserData::Instance().AddRes(Lily, 10, {});
    const int item = Pond().ItemOf(0);
    Pond().TurnIn(0, true);
    EventTrials::Schedule(Pond(), {.end = 3600, .config = SheetsWith(2, other, R"("UnlockConsume": [101, 5],)")});
    EXPECT_EQ(Pond().ItemOf(0), item) << "it is tidy";
    EXPECT_EQ(Pond().ItemOf(1), other);
    EXPECT_EQ(Pond().CountPonds(), 2);
    Pond().OpenMainPopup();
    Run(1);
    EXPECT_TRUE(IsOpen(UINameConst::UIFishPondCleanupMain));
    TidyAllBut({1});
    EXPECT_TRUE(Pond().TurnIn(1, true)->isPondTidy);
    Pond().RevealBoard();
    EXPECT_FALSE(Pond().IsOpen(0)) << "the next pond was free before";
}

TEST_F(FishPondCleanupTest, OnlyWhatTheQuestionHasShownIsHandedIn) {
    constexpr int other = 11405;
    const int item = Pond().ItemOf(0);
    Play("option cell 24=" + std::to_string(item), "option cell 25=" + std::to_string(other));
    Pond().OpenMainPopup();
    Run(1);
    Tap(UINameConst::UIFishPondCleanupMain, "Root/Grid/1");
    Run(1);
    EventTrials::Schedule(Pond(), {.end = 3600, .config = SheetsWith(1, other)});
    Tap(UINameConst::UIPopupFishPondCleanupSubmit, "Root/ButtonGroup/Button");
    Run(1);
    EXPECT_EQ(MergeManager::Instance().GetMergeItemCounts(MergeBoardEnum::Main).Get(other), 1);
    EXPECT_TRUE(Pond().IsTidy(0));
    Play("back", "run 2");
    EXPECT_EQ(Pond().ItemOf(1), other);
}

// The first pays for no line, and the window stays open between the two.
TEST_F(FishPondCleanupTest, ThePrizesOfTheNextPondShow) {
    const std::string window(UINameConst::UIFishPondCleanupMain), prize = "Root/RewardGroup/1";
    const std::string prizes = R"("RowReward": [201], "RowRewardCount": [1],)";
    EventTrials::Schedule(Pond(), {.end = 3600, .config = SheetsWith(2, 11405, prizes)});
    UserData::Instance().AddRes(Lily, 2, {});
    TidyAllBut({0});
    Pond().OpenMainPopup();
    Run(1);
    EXPECT_ANY_THROW(Find(window, prize)) << "it is hidden";
    Tap(window, "Root/Grid/1");
    Run(1);
    Tap(UINameConst::UIPopupFishPondCleanupSubmit, "Root/ButtonGroup/Button");
    Run(7);
    Tap(window, "Root/ButtonGroup/ShowButton");
    Run(2);
    EXPECT_NO_THROW(Find(window, prize));
}

TEST_F(FishPondCleanupTest, AnotherRunMayBeginWhileTheFogLifts) {
    Pond().RestartRun();
    Pond().StartActivity();
    Pond().OpenMainPopup();
    Run(1);
    Tap(UINameConst::UIFishPondCleanupMain, "Root/ButtonGroup/ShowButton");
    Run(0.8);
    EXPECT_TRUE(Pond().GetBoard()->isReveal);
    EventTrials::Schedule(Pond(), {.id = "next"});
    EXPECT_FALSE(Pond().GetBoard());
    Run(3);
    EXPECT_FALSE(IsOpen(UINameConst::UIFishPondCleanupMain));
}

// A sheet from the server may ask gems for a pond.
TEST_F(FishPondCleanupTest, APondWithAPriceIsOpenedOnce) {
    auto& sheets = FishPondCleanupConfigManager::Instance();
    const_cast<FishPondCleanupConfig*>(sheets.PondAt(0))->UnlockConsume = {101, 20};
    Pond().RestartRun();
    Pond().StartActivity();
    Pond().RevealBoard();
    EXPECT_FALSE(Pond().IsOpen(0));
    UserData::Instance().SetRes(UserData::Diamond, 19, {});
    EXPECT_FALSE(Pond().UnlockLevel());
    UserData::Instance().SetRes(UserData::Diamond, 50, {});
    EXPECT_TRUE(Pond().UnlockLevel());
    EXPECT_TRUE(Pond().UnlockLevel());
    EXPECT_EQ(Count(UserData::Diamond), 30);
    EXPECT_TRUE(Pond().IsOpen(0));
}

}
