#include <functional>
#include <limits>

#include "GameTest.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/melon/cellar/MelonCellarModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Merging.h"
#include "game/merge/rules/Tools.h"
#include "game/merge/rules/Using.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "platform/data/Json.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "protocol/activity.pb.h"
#include "sdk/storage/StorageManager.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

constexpr int Seed = 410101, Sprout = 410102, Jar = 410202, GreenMarble = 410501, Soil = 410001;
constexpr int Honey = 410205, Salt = 410201;
constexpr int Width = 6, Cells = 216, FirstInSight = 168;
constexpr const char* MainWindow = "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonMain";

class MelonCellarTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        Begin();
    }
    void Begin() {
        StartGame();
        GoToBoard();
        EventTrials::RaiseLevelFor(Model());
        EventTrials::StartAndJoin(Model());
        Merge().Refresh(Board);
    }
    static constexpr MergeBoardEnum Board = MergeBoardEnum::SummerWatermelonFour;
    static MelonCellarModel& Model() { return SummerWatermelonFourModel::Instance(); }
    static MelonCellarModel::Record& Record() { return Model().Storage(); }
    static MergeManager& Merge() { return MergeManager::Instance(); }
    static int IdAt(int cell) { return Merge().GetBoardItem(cell, Board)->id; }
    static int Owned(int resource) { return UserData::Instance().GetRes(resource); }
    static void Lay(int cell, int id) {
        Merge().SetNewBoardItem(cell, id, MergeItemStatus::open, RefreshItemSource::rewards, Board);
    }
    static void ClearUpperRows() {
        for (int cell = Cells - 6 * Width; cell < Cells; ++cell)
            if (IdAt(cell) > 0) Merge().RemoveBoardItem(cell, Board);
    }
    // Everything that the player could still be paid for: on the board and in the basket.
    static std::map<int, int> Loose() {
        std::map<int, int> items;
        for (int cell = 0; cell < Cells; ++cell)
            if (int id = IdAt(cell); id > 0 && Merge().IsOpen(cell, Board) && Model().IsOwnItem(id)) ++items[id];
        for (auto* list : {&Record().unSetRewards, &Record().unSetItems})
            for (int id : *list) ++items[id];
        return items;
    }
    // Nothing merges, one jar may go, and soil keeps the cellar from opening.
    static void FillWithHoney() {
        for (int cell = FirstInSight; cell < Cells; ++cell) Lay(cell, Honey);
        Lay(FirstInSight + 3, Jar);
        Lay(Cells - 1, Soil);
    }
    static bool IsCompostOffered() { return Find(MainWindow, "Root").Find("ButtonDelete")->IsActive(); }
    static std::string SheetNamed(const std::string& name) {
        return std::string(SummerWatermelonFourConfigManager::path) + '/' + name;
    }
    static JsonValue Parse(const char* text) {
        JsonValue value;
        EXPECT_TRUE(ReadJson(text, value));
        return value;
    }
    // Otherwise the end pays what the album still has.
    static void TapAlbum() {
        for (const TableMergeItem* item : Model().OwnItems()) Model().ClaimAlbumAward(item->id);
    }
    static void End() {
        EventTrials::Schedule(Model(), {.isEndedByHand = true});
        Model().UpdateActivityState();
    }
};

TEST_F(MelonCellarTest, AHoeDigsOutWhatTheSoilHolds) {
    int cell = FirstInSight;
    while (IdAt(cell) != Soil) ++cell;
    ASSERT_EQ(Model().GetHoe(), 9);
    EXPECT_EQ(BoardRules::HitMine(Board, cell).result, Tap::Produced);
    EXPECT_EQ(Model().GetHoe(), 8);
    EXPECT_NE(IdAt(cell), Soil);
    EXPECT_EQ(Loose(), (std::map<int, int>{{Seed, 1}}));
    EXPECT_EQ(Record().unCollectRewards.Get(Seed), 1) << "is paid for if the run ends now";

    Model().AddHoe(-8);
    while (IdAt(cell) != Soil) ++cell;
    EXPECT_EQ(BoardRules::HitMine(Board, cell).result, Tap::NoEnergy);
    EXPECT_EQ(IdAt(cell), Soil);

    constexpr int most = std::numeric_limits<int>::max();
    for (int i = 0; i < 2; ++i) Model().AddHoe(most);
    EXPECT_EQ(Model().GetHoe(), most);
}

TEST_F(MelonCellarTest, WhatAMergeFreesFromACrateIsOwed) {
    constexpr int crate = Cells - 3;
    Merge().SetNewBoardItem(crate, Jar, MergeItemStatus::box, RefreshItemSource::rewards, Board);
    Merge().GetBoardItem(crate, Board)->unlockState = MergeItemStatus::open;
    for (int cell : {crate + 1, crate + 2}) Lay(cell, Seed);
    EXPECT_FALSE(Record().unCollectRewards.ContainsKey(Jar));
    Merged merged;
    ASSERT_EQ(BoardRules::DropOnSame(Board, crate + 2, crate + 1, merged), Drop::Merged);
    EXPECT_EQ(Record().unCollectRewards.Get(Jar), 1) << "if the run ends now";
}

TEST_F(MelonCellarTest, TheCellarOpensWhenItsUpperRowsAreClearDownToTheFloor) {
    EXPECT_FALSE(Model().IsCanMoveBoard());
    ClearUpperRows();
    ASSERT_TRUE(Model().IsCanMoveBoard());
    Lay(Cells - 1, Jar);        // goes at once
    Lay(Cells - Width, Seed);   // too
    Lay(FirstInSight, Sprout);  // stays
    EXPECT_TRUE(Model().IsCanMoveBoard()) << "only soil and crates hold it up";
    EXPECT_EQ(Model().MoveBoard().size(), 2u);
    EXPECT_EQ(Model().Depth(), 1000);
    EXPECT_EQ(Record().unSetRewards.Copy(), (std::vector<int>{Seed, Jar}));
    EXPECT_EQ(IdAt(FirstInSight), Sprout);
    EXPECT_GT(std::ranges::count_if(std::views::iota(FirstInSight - 2 * Width, FirstInSight),
                                    [](int cell) { return IdAt(cell) > 0; }),
              0)
        << "new soil";
    while (!Model().MoveBoard().empty() || Model().RowsOpened() < 28) {
    }
    EXPECT_EQ(Model().Depth(), 3600);
    ClearUpperRows();
    EXPECT_FALSE(Model().IsCanMoveBoard()) << "this is the floor";
}

TEST_F(MelonCellarTest, ABoardThatIsLaidOutAnewBeginsAtTheDepthReached) {
    ClearUpperRows();
    Model().MoveBoard();
    EventBoards::Reset(Board);
    Merge().Refresh(Board);
    auto isHidden = [](int cell) { return Is(Merge().GetBoardItem(cell, Board), MergeItemStatus::hidden); };
    for (int cell = 0; cell < Cells; ++cell)
        EXPECT_EQ(isHidden(cell), cell < FirstInSight - 2 * Width || cell >= Cells - 2 * Width) << cell;
}

TEST_F(MelonCellarTest, ThePrizeOfALevelLeavesTheBarAtTheNext) {
    Model().OpenMainPopup();
    Play("run 0.5");
    const auto& stages = Model().Sheets().StageRewardList;
    Model().AddExp(stages[0].Exp);
    Play(Format("until window {0}", UINameConst::UIPopupReward), "run 2", "back", "until idle");
    EXPECT_EQ(Find(MainWindow, "Root/Slider").Child<Text>("Text").GetText(), Format("0/{0}", int{stages[1].Exp}));
}

TEST_F(MelonCellarTest, TheBoardStaysFreeWhileMarblesWinAPrize) {
    constexpr int seed = Cells - 3;
    const auto& stages = Model().Sheets().StageRewardList;
    Model().AddExp(stages[0].Exp - 1);
    Lay(seed, Seed);
    for (int cell : {Cells - 1, Cells - 2}) Lay(cell, GreenMarble);
    Model().OpenMainPopup();
    Play("run 1");
    for (int cell : {Cells - 1, Cells - 2}) {
        const std::string tap = Format("tap cell {0}", cell);
        Play(tap, tap, "run 1.2");
    }
    EXPECT_EQ(Model().GetExp(), 1) << "both marbles count";
    Model().AddExp(stages[1].Exp);
    Play(Format("hold cell {0} {1}", seed, seed - 1), "run 5");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupReward)) << "under the finger";
    Play("release", Format("until window {0} 1", UINameConst::UIPopupReward), "run 2", "back", "until idle", "run 2");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupReward)) << "one window shows the prizes of both levels";
    EXPECT_EQ(IdAt(seed - 1), Seed);
    EXPECT_EQ(Find(MainWindow, "Root/Slider").Child<Text>("Text").GetText(), Format("1/{0}", int{stages[2].Exp}));
}

TEST_F(MelonCellarTest, WhoeverLeavesBeforeTheRewardWindowSeesThePrizeFly) {
    JsonValue sheets = SheetTexts::LoadBuiltIn(Model()), rows(JsonValue::Kind::List);
    for (int level = 1; level <= 4; ++level)
        rows.Add(Parse(R"({"Exp": 1, "RewardId": [102], "RewardNum": [7]})")).Set("Id", level);
    sheets.Set(SheetNamed("summerwatermelonfourstagerewardconfig"), rows);
    EventTrials::Schedule(Model(), {.end = 300'000, .config = SheetTexts::ToText(sheets)});
    const UICurrencyGroupController& counters = *CurrencyGroupManager::Instance().Bar();
    auto close = [&] { Tap(MainWindow, "Root/ButtonClose"); };
    auto closeAsItIsDue = [&] {
        Play("run 2.05");
        close();
    };
    const std::function<void()> ways[] = {close, closeAsItIsDue, [&] { Play("back"); }, End};
    for (const auto& leave : ways) {
        Model().OpenMainPopup();
        Play("run 0.7");
        const int coins = Owned(UserData::Coin);
        Model().AddExp(1);
        leave();
        Play("run 0.7");
        EXPECT_FALSE(IsOpen(MainWindow));
        EXPECT_EQ(counters.NumberOf(UserData::Coin), coins);
        Play("run 3");
        EXPECT_EQ(counters.NumberOf(UserData::Coin), coins + 7);
        EXPECT_FALSE(IsOpen(UINameConst::UIPopupReward));
    }
}

TEST_F(MelonCellarTest, MarblesAfterTheLastPrizeLeaveTheBarFull) {
    Model().AddExp(100'000);
    Model().OpenMainPopup();
    Play("run 0.5");
    Text& bar = Find(MainWindow, "Root/Slider").Child<Text>("Text");
    const std::string full = bar.GetText();
    EXPECT_TRUE(Find(MainWindow, "Root/Reward/Prize/Won").IsActive());
    Model().AddExp(1);
    Play("run 1.2");
    EXPECT_EQ(bar.GetText(), full);
}

TEST_F(MelonCellarTest, ALevelWithoutAPrizeFillsTheBarToo) {
    JsonValue sheets = SheetTexts::LoadBuiltIn(Model()), rows(JsonValue::Kind::List);
    for (const char* row : {R"({"Id": 1, "Exp": 10})", R"({"Id": 2, "Exp": 100})"}) rows.Add(Parse(row));
    sheets.Set(SheetNamed("summerwatermelonfourstagerewardconfig"), rows);
    EventTrials::Schedule(Model(), {.end = 300'000, .config = SheetTexts::ToText(sheets)});
    Model().AddExp(8);
    Model().OpenMainPopup();
    Play("run 0.5");
    Text& bar = Find(MainWindow, "Root/Slider").Child<Text>("Text");
    ASSERT_EQ(bar.GetText(), "8/10");
    Model().AddExp(4);
    Play("run 1.5");
    EXPECT_EQ(bar.GetText(), "10/10");
    Play("run 1");
    EXPECT_EQ(bar.GetText(), "2/100");
}

TEST_F(MelonCellarTest, TheBackKeyLeavesWhileTheCellarOpens) {
    ClearUpperRows();
    Model().OpenMainPopup();
    Play("run 2");
    ASSERT_EQ(Model().Depth(), 1000);
    Play("back", "run 0.5");
    EXPECT_FALSE(IsOpen(MainWindow));
}

TEST_F(MelonCellarTest, TheAlbumClosesWithItsRun) {
    const std::string_view album = Model().Edition().windows.album;
    UIManager::Instance().OpenHomeWindow(album);
    Play("run 2");
    EXPECT_TRUE(IsOpen(album));
    End();
    Play("run 2");
    EXPECT_FALSE(IsOpen(album));
}

// The window shows a dig for a second, and the opening that follows for two. The record is ahead of all that.
struct MelonCellarEndsAfter : MelonCellarTest, testing::WithParamInterface<double> {};

TEST_P(MelonCellarEndsAfter, ADigWithoutLoss) {
    ClearUpperRows();
    constexpr int last = Cells - 3 * Width;
    Lay(last, Soil);
    Lay(Cells - 1, Jar);
    std::map<int, int> expected = Loose();
    ++expected[Seed];
    Model().OpenMainPopup();
    Play("run 0.5", Format("tap cell {0}", last), Format("run {0}", GetParam()));
    EXPECT_EQ(Loose(), expected);
    RestartGame();
    GoToBoard();
    EventTrials::Schedule(Model(), {});
    EXPECT_EQ(Loose(), expected);
    EXPECT_EQ(Model().GetHoe(), 8);
    Model().OpenMainPopup();
    Play("run 4");
    EXPECT_EQ(Model().Depth(), 1000) << "the opening is made up for";
    EXPECT_EQ(Loose(), expected);

    TapAlbum();
    int coins = Owned(UserData::Coin), worth = 0;
    for (const auto& [id, count] : expected) worth += RowOf(id)->value * count;
    End();
    EXPECT_EQ(Owned(UserData::Coin), coins + worth);
    Model().UpdateActivityState();
    EXPECT_EQ(Owned(UserData::Coin), coins + worth) << "paid once";
}

// Of a killed game, the last seconds may be gone, but never half of a dig.
TEST_P(MelonCellarEndsAfter, ADigAndAnOpeningAsAWholeWhenItIsKilled) {
    ClearUpperRows();
    constexpr int last = Cells - 3 * Width;
    Lay(last, Soil);
    Lay(Cells - 1, Jar);
    StorageManager::Instance().SaveAndWait();
    Model().OpenMainPopup();
    Play("run 0.5", Format("tap cell {0}", last), Format("run {0}", GetParam()));
    if (GetParam() > 1) StorageManager::Instance().SaveAndWait();
    KillGame();
    RestartKilledGame();
    GoToBoard();
    EventTrials::Schedule(Model(), {});
    bool hasDug = Model().GetHoe() == 8;
    EXPECT_EQ(hasDug, GetParam() > 1);
    EXPECT_EQ(Loose(), hasDug ? (std::map<int, int>{{Seed, 1}, {Jar, 1}}) : (std::map<int, int>{{Jar, 1}}));
    Model().OpenMainPopup();
    Play("run 4");
    EXPECT_EQ(Model().Depth(), hasDug ? 1000 : 800);
}
INSTANTIATE_TEST_SUITE_P(, MelonCellarEndsAfter, testing::Values(0.3, 0.8, 1.5, 2.2));

TEST_F(MelonCellarTest, MarblesPassLevelsAndEachPrizeIsPaidOnce) {
    const auto& stages = Model().Sheets().StageRewardList;
    int energy = Owned(UserData::Energy), coins = Owned(UserData::Coin);
    Model().AddExp(stages[0].Exp + stages[1].Exp + stages[2].Exp + 5);
    EXPECT_EQ(Model().GetLevel(), 4);
    EXPECT_EQ(Model().GetExp(), 5);
    EXPECT_EQ(Owned(UserData::Energy), energy + 10) << "without an album, a pack of cards is energy";
    EXPECT_EQ(Owned(UserData::Coin), coins + 60);

    Model().AddExp(100'000);
    int top = static_cast<int>(stages.Count()), gems = Owned(UserData::Diamond);
    EXPECT_EQ(Model().GetLevel(), top);
    EXPECT_TRUE(Model().IsStageRewardCompleted(top));
    size_t queued = MergeManager::GetStorageBoard(MergeBoardEnum::Main)->rewards.Count();
    Model().AddExp(100'000);
    EXPECT_EQ(Owned(UserData::Diamond), gems);
    EXPECT_EQ(MergeManager::GetStorageBoard(MergeBoardEnum::Main)->rewards.Count(), queued);
}

TEST_F(MelonCellarTest, ATapOnAMarbleFillsTheBar) {
    ClearUpperRows();
    Lay(Cells - 3, GreenMarble);
    EXPECT_TRUE(BoardRules::UseItem(Board, Cells - 3).isGone);
    EXPECT_EQ(Model().GetExp(), 1);
    EXPECT_LT(IdAt(Cells - 3), 1);
}

TEST_F(MelonCellarTest, TheLastAwardOfALinePaysTheLineAndThatOfTheAlbumAll) {
    int gems = Owned(UserData::Diamond), paid = 0;
    for (int line : Model().AlbumLines()) {
        EXPECT_TRUE(Model().ClaimCollection().empty());
        for (const TableMergeItem* item : Config::GameConfigManager::GetMergeInLineItems(line)) {
            Model().NoteFound(item->id);
            EXPECT_TRUE(Model().ClaimAlbumAward(item->id));
            EXPECT_FALSE(Model().ClaimAlbumAward(item->id));
        }
        paid += static_cast<int>(Model().ClaimCollection().size());
    }
    EXPECT_EQ(paid, 5);  // four lines and the whole album
    EXPECT_EQ(Owned(UserData::Diamond), gems + 4 + 3 + 5);
    EXPECT_TRUE(Model().ClaimCollection().empty());
}

TEST_F(MelonCellarTest, AnAlbumThatNobodyTappedIsPaidAtTheEnd) {
    for (const TableMergeItem* item : Model().OwnItems()) Model().NoteFound(item->id);
    const int gems = Owned(UserData::Diamond);
    RestartGame();  // the run ends while the game is closed
    Play("clock +200000", "run 1");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Owned(UserData::Diamond), gems + 4 + 3 + 5);
    EventTrials::Schedule(Model(), {});
    EXPECT_TRUE(Model().ClaimCollection().empty()) << "the run has been prolonged";
    End();
    EXPECT_EQ(Owned(UserData::Diamond), gems + 4 + 3 + 5);
}

TEST_F(MelonCellarTest, APlayerWhoLeavesTheAlbumAtOnceSeesThePrizeOfTheLine) {
    for (const TableMergeItem* item : Config::GameConfigManager::GetMergeInLineItems(Model().AlbumLines()[0])) {
        Model().NoteFound(item->id);
        if (item->id != Seed) Model().ClaimAlbumAward(item->id);
    }
    const std::string album(Model().Edition().windows.album);
    UIManager::Instance().OpenHomeWindow(album);
    Play("run 2");
    Tap(album, "Root/ContentGroup/Viewport/Content/Item/Illustrated1/Cell0/Reward");
    Play("run 0.3");
    Tap(album, "Root/CloseButton");
    Play(Format("until window {0} 3", UINameConst::UIPopupReward));
}

TEST_F(MelonCellarTest, TheOtherEditionBeginsAnAlbumOfItsOwn) {
    MelonCellarModel& other = SummerWatermelonSixModel::Instance();
    Lay(Cells - 1, Seed);
    ASSERT_TRUE(Model().ClaimAlbumAward(Seed));
    Lay(Cells - 2, Jar);
    EventTrials::StartAndJoin(other);
    EXPECT_FALSE(other.IsFound(Seed));
    EXPECT_TRUE(Model().IsAwardTaken(Seed));
    EXPECT_TRUE(Model().GetIllustratedProgress().isAwardDue);

    // A run that an older version began has its finds in the game's own list.
    Record().mergeItems.Clear();
    Record().claimedFirstRwards.Clear();
    Merge().RecordItemGalleryAwards(Seed);
    Model().InitServerDataFinish();
    EXPECT_TRUE(Model().IsAwardTaken(Seed));
    EXPECT_TRUE(Model().IsFound(Jar));
    EXPECT_FALSE(Model().IsAwardTaken(Jar));
    EXPECT_FALSE(Model().IsFound(Sprout));
}

TEST_F(MelonCellarTest, HoesOfAFreePackServeTheNextRunAlsoIfItReplacesThisOne) {
    MelonCellarModel& six = SummerWatermelonSixModel::Instance();
    EventTrials::StartAndJoin(six);
    Play("clock +7200");
    const MelonPackageConfig* package = six.GetCurrentPackage();
    ASSERT_TRUE(package);
    six.Deliver(*StoreModel::GetShopConfigById(six.DealOf(*package).shopId));
    const int gems = Owned(UserData::Diamond);
    EventTrials::Schedule(six, {.id = "next"});
    EXPECT_EQ(Owned(UserData::Diamond), gems + 50);
    EXPECT_EQ(six.GetHoe(), 9 + 20);
}

TEST_F(MelonCellarTest, AFullCellarOffersToThrowAwayItsFirstSmallFind) {
    FillWithHoney();
    Lay(FirstInSight + 9, Salt);
    Model().OpenMainPopup();
    Play("run 1");
    Tap(MainWindow, "Root/ButtonDelete");
    Play("run 1");
    Tap(UINameConst::UINotice, "Root/ButtonGroup/ButtonNew");
    Play("run 1");
    EXPECT_EQ(IdAt(FirstInSight + 3), -1);
    EXPECT_EQ(IdAt(FirstInSight + 9), Salt);
    EXPECT_FALSE(IsCompostOffered());
}

TEST_F(MelonCellarTest, AnItemForTheLastFreeCellOffersItWhateverWasSelected) {
    FillWithHoney();
    Merge().RemoveBoardItem(FirstInSight + 9, Board);
    Record().unSetItems.Add(Honey);
    Model().OpenMainPopup();
    const std::string selectHoney = Format("tap cell {0}", FirstInSight);
    Play("run 1", selectHoney, "run 1");
    Tap(MainWindow, "Root/NewItem");
    Play("run 1.5");
    EXPECT_TRUE(IsCompostOffered());

    Play(selectHoney, "run 1");
    EXPECT_TRUE(IsCompostOffered()) << "the player may look at other items";
    Tap(MainWindow, "Root/ButtonDelete");
    Play("run 1");
    EXPECT_EQ(MergeBoard::Of(Board)->SelectIndex(), FirstInSight + 3) << "and sees what would go";
    Tap(UINameConst::UINotice, "Root/ButtonGroup/ButtonNew");
    Play("run 1");
    EXPECT_EQ(IdAt(FirstInSight + 3), -1);
}

TEST_F(MelonCellarTest, TheItemForTheLastFreeCellIsOfferedItselfOnceItHasLanded) {
    FillWithHoney();
    Merge().RemoveBoardItem(FirstInSight + 3, Board);
    Record().unSetItems.Add(Salt);
    Model().OpenMainPopup();
    Play("run 1");
    Tap(MainWindow, "Root/NewItem");
    EXPECT_FALSE(IsCompostOffered());
    Play("run 1.5");
    EXPECT_TRUE(IsCompostOffered());
}

TEST_F(MelonCellarTest, LevelsThatOtherSheetsAddGoOnBelowTheLastOne) {
    const JsonValue shipped = SheetTexts::LoadBuiltIn(Model());
    JsonValue fewer = shipped, rows(JsonValue::Kind::List);
    const std::string stages = SheetNamed("summerwatermelonfourstagerewardconfig");
    for (size_t level : {0, 1}) rows.Add(shipped[stages][level]);
    fewer.Set(stages, rows);
    EventTrials::Schedule(Model(), {.end = 300'000, .config = SheetTexts::ToText(fewer)});
    Model().AddExp(3 + 8 + 5);
    EXPECT_EQ(Model().GetLevel(), 2);

    EventTrials::Schedule(Model(), {.end = 300'001, .config = SheetTexts::ToText(shipped)});
    const int coins = Owned(UserData::Coin);
    Model().AddExp(1);
    EXPECT_EQ(Model().GetLevel(), 3);
    EXPECT_EQ(Model().GetExp(), 6);
    Model().AddExp(10);
    EXPECT_EQ(Owned(UserData::Coin), coins + 60);
}

TEST_F(MelonCellarTest, SheetsThatNameNoLinesPayForAllButSoilAndMarbles) {
    JsonValue sheets = SheetTexts::LoadBuiltIn(Model()), rows(JsonValue::Kind::List);
    rows.Add(JsonValue(JsonValue::Kind::Object)).Set("Id", 1);
    sheets.Set(SheetNamed("summerwatermelonfourconfig"), rows);
    EventTrials::Schedule(Model(), {.end = 300'000, .config = SheetTexts::ToText(sheets)});
    Lay(Cells - 1, GreenMarble);
    Lay(Cells - 2, Jar);
    TapAlbum();
    const ResList owed = Model().OwedAtEnd();
    ASSERT_EQ(owed.size(), 1u);
    EXPECT_EQ(owed[0].id, UserData::Coin);
    EXPECT_EQ(owed[0].count, RowOf(Jar)->value);
}

TEST_F(MelonCellarTest, TheNextRunBeginsAtTheTopAndUsesTheBuiltInSheetsIfOneIsMissing) {
    ClearUpperRows();
    Lay(Cells - 1, Jar);
    Model().MoveBoard();
    Lay(FirstInSight, Jar);
    TapAlbum();
    int coins = Owned(UserData::Coin);
    EventTrials::Schedule(Model(),
                          {.id = "second", .config = R"({"summerwatermelonfourconfig": [{"Id": 1, "Hoe": 99}]})"});
    EXPECT_EQ(Owned(UserData::Coin), coins + 2 * RowOf(Jar)->value);
    EXPECT_FALSE(Model().IsStart());
    EXPECT_EQ(Model().GetHoe(), 9);
    EXPECT_EQ(Model().Depth(), 800);
    Merge().Refresh(Board);
    EXPECT_TRUE(Loose().empty());
    EXPECT_FALSE(Model().IsCanMoveBoard());
}

TEST_F(MelonCellarTest, ALevelThatBecomesCheaperIsPaidWithoutAnotherMarble) {
    const int need = Model().GetCurrentLevelConfig()->Exp, coins = Owned(UserData::Coin);
    ASSERT_GT(need, 1);
    Model().AddExp(need - 1);
    JsonValue sheets = SheetTexts::LoadBuiltIn(Model()), rows(JsonValue::Kind::List);
    for (const char* row : {R"({"Id": 1, "Exp": 1, "RewardId": [102], "RewardNum": [7]})",
                            R"({"Id": 2, "Exp": 9999, "RewardId": [102], "RewardNum": [70]})"})
        rows.Add(Parse(row));
    sheets.Set(SheetNamed("summerwatermelonfourstagerewardconfig"), rows);
    EventTrials::Schedule(Model(), {.end = 300'000, .config = SheetTexts::ToText(sheets)});
    EXPECT_EQ(Owned(UserData::Coin), coins + 7);
    EXPECT_EQ(Model().GetLevel(), 2);
    EXPECT_EQ(Model().GetExp(), need - 2);
    Model().OpenMainPopup();
    Play("run 0.5");
    EXPECT_EQ(Find(MainWindow, "Root/Slider").Child<Text>("Text").GetText(), Format("{0}/9,999", need - 2));
}

TEST_F(MelonCellarTest, TheAlbumPromisesNothingUnknown) {
    JsonValue sheets = SheetTexts::LoadBuiltIn(Model()), rules(JsonValue::Kind::List), finds(JsonValue::Kind::List);
    rules.Add(Parse(R"({"Id": 1, "CollectAllReward": [999999, 101], "CollectAllRewardCount": [1, 5]})"));
    finds.Add(Parse(R"({"Id": 410101, "UnlockRewardId": 999999, "UnlockRewardNum": 1})"));
    finds.Add(Parse(R"({"Id": 410102, "UnlockRewardId": 102, "UnlockRewardNum": 6})"));
    sheets.Set(SheetNamed("summerwatermelonfourconfig"), rules);
    sheets.Set(SheetNamed("summerwatermelonfourfirsttimerewardconfig"), finds);
    EventTrials::Schedule(Model(), {.end = 300'000, .config = SheetTexts::ToText(sheets)});
    EXPECT_EQ(Model().FinalReward(), (ResList{{UserData::Diamond, 5}}));
    for (int item : {Seed, Sprout}) Model().NoteFound(item);
    EXPECT_TRUE(Model().IsAwardTaken(Seed)) << "there is none";
    EXPECT_TRUE(Model().ClaimAlbumAward(Sprout));
}

// Nobody could see what it brings.
TEST_F(MelonCellarTest, ATextWithAPackThatThisVersionDoesNotKnowIsRefused) {
    const std::string source = SheetNamed("summerwatermelonfourpackagereward");
    const JsonValue sheets = SheetTexts::LoadBuiltIn(Model());
    EXPECT_FALSE(Model().Info().loadSheets(
        SheetTexts::ToText(SheetTexts::SetCell(sheets, source, 0, "RewardId", Parse("[999999, 101]")))));
}

}
