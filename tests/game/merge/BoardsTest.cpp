#include <array>

#include "game/merge/MergeTest.h"
#include "game/merge/model/BoardKind.h"
#include "platform/data/Json.h"

using namespace Game;
using testing::ElementsAre;
using testing::Pair;

class BoardsTest : public MergeTest {};

TEST_F(BoardsTest, TheMainBoardIsMadeFromItsLayoutAndKeptThroughARestart) {
    Tables::BoardGridList.Read(R"([{"itemId": 1, "state": 1}, {"itemId": 2, "state": 0}, {"itemId": 3, "state": -1}])");
    EXPECT_EQ(Merge().GetBoardCount(Main), 63);
    EXPECT_EQ(Merge().GetBagCapacity(Main), 2);
    EXPECT_TRUE(Merge().IsOpen(0, Main) && Merge().IsLockWeb(1, Main) && Merge().IsBox(2, Main));
    EXPECT_TRUE(Merge().IsUnLockMergeItem(1));
    EXPECT_FALSE(Merge().IsUnLockMergeItem(2));

    Put(5, 21)->productCount = 2;
    Merge().AddRewardItem(11, Main, 2);
    uint64_t version = StorageManager::LocalVersion();
    Merge().Refresh(Main);
    EXPECT_EQ(StorageManager::LocalVersion(), version);

    std::string before = WriteJson(*Merge().GetStorageBoard(Main));
    Storage().Release();
    Merge().GetNode().DestroyNow();
    Restart();
    EXPECT_EQ(WriteJson(*Merge().GetStorageBoard(Main)), before);
}

TEST_F(BoardsTest, WithoutItsLayoutTheMainBoardWaits) {
    ExpectError("has no layout yet");
    Tables::BoardGridList.Read("[]");
    EXPECT_EQ(Merge().GetStorageBoard(Main), nullptr);
    EXPECT_EQ(Merge().FindEmptyGrid(0, Main), -1);
    Put(3, 1);
    Tables::BoardGridList.Read(R"([{"itemId": 1, "state": 1}])");
    Merge().Refresh(Main);
    EXPECT_EQ(Cell(0)->id, 1);
}

TEST_F(BoardsTest, ItemsWithoutARowWaitBesideTheBoardAndComeBackToTheirPlaces) {
    const std::string newer = R"({"id": 777, "type": 1, "in_line": 77, "next_level": -1})";
    Rows(newer);
    Put(0, 777, State::box);
    Put(1, 777)->productCount = 3;
    for (int id : {11, 777, 12, 777}) Merge().AddRewardItem(id, Main);
    for (int id : {777, 1}) {
        MergeItemPtr item = Merge().GetEmptyItem();
        item->id = id;
        Merge().AddBagItem(item, Main);
    }
    const std::string before = WriteJson(*Merge().GetStorageBoard(Main));

    Tables::MergeItemList.Read(items);
    Merge().Refresh(Main);
    EXPECT_EQ(Cell(1)->id, -1);
    EXPECT_EQ(Merge().GetRewardCount(Main), 2);
    EXPECT_EQ(Merge().GetRewardItem(1, Main)->id, 12);
    EXPECT_EQ(Merge().GetBagItem(0, Main)->id, 1);
    EXPECT_TRUE(Merge().IsShowedItemId(777));
    Merge().AddRewardItem(778, Main);
    EXPECT_EQ(Merge().GetRewardCount(Main), 2) << "a gift that only a later version knows";

    Rows(newer);
    Merge().Refresh(Main);
    Merge().GetStorageBoard(Main)->unknownItems->things.Clear();
    Merge().GetStorageBoard(Main)->unknownItems->places.Clear();
    EXPECT_EQ(WriteJson(*Merge().GetStorageBoard(Main)), before);
}

TEST_F(BoardsTest, ItemsThatComeBackTakeNobodysPlace) {
    Put(0, 777), Put(1, 777), Put(2, 777);
    Merge().Refresh(Main);
    Fill(1);
    Merge().RemoveBoardItem(1, Main);
    Rows(R"({"id": 777, "type": 1, "in_line": 77, "next_level": -1})");
    Merge().Refresh(Main);
    EXPECT_EQ(Merge().GetMergeItemCounts(Main), (Counts{{1, 62}, {777, 1}}));
    EXPECT_EQ(Merge().GetRewardCount(Main), 2);
}

struct ScrollingBoard : EventBoard {
    static int HiddenIn(int cell) { return std::array{1, 2, 3, 11, 92}[static_cast<size_t>(cell) % 5]; }
    explicit ScrollingBoard(int cells) : cells(cells) {}
    std::vector<BoardCell> Layout() const override {
        std::vector<BoardCell> layout;
        for (int i = 0; i < cells; ++i)
            layout.push_back({.itemId = 1 + i % 2,
                              .state = MergeItemStatus::box,
                              .unlockState = MergeItemStatus::open,
                              .replaceItems = {HiddenIn(i)}});
        return layout;
    }
    int RowsScrolled() const override { return scrolled; }
    void OnScrolled(int rows) override { scrolled += rows; }
    void QueueItem(int itemId, int cell) override { queued.emplace_back(cell, itemId); }

    int cells, scrolled = 0;
    std::vector<std::pair<int, int>> queued;
};

TEST_F(BoardsTest, ScrollingBoardsShowTheirLastRowsFirst) {
    auto deep = std::make_shared<ScrollingBoard>(216);
    for (auto [board, cells] :
         {std::pair{MergeBoardEnum::SummerWatermelonFour, 216}, {MergeBoardEnum::SummerWatermelonSix, 264}}) {
        Registry<BoardKind>::Add(
            {.id = board, .name = "Deep", .width = 6, .height = cells / 6, .note = "", .scrolls = true});
        Registry<EventBoardRow>::Add({board, cells == 216 ? deep : std::make_shared<ScrollingBoard>(cells)});
        Merge().Refresh(board);
        Merge().Refresh(Main);
        int top = cells - 48;
        EXPECT_THAT(Merge().GetBoardItem(top, board)->replaceItems.Copy(), ElementsAre(ScrollingBoard::HiddenIn(top)));
        EXPECT_EQ(Merge().GetBoardItem(top - 1, board)->id, -1);
        EXPECT_TRUE(Merge().IsBox(Merge().GetBoardItem(top - 1, board)));
        EXPECT_FALSE(Merge().IsBox(top - 1, board));
        EXPECT_EQ(Merge().FindEmptyGrid(top, board), -1);
        EXPECT_EQ(Merge().GetSudokuEmptIndex(top, board), -1);
        EXPECT_TRUE(Merge().MergeBoardIsFullAndCantMerge(board));
    }

    constexpr auto board = MergeBoardEnum::SummerWatermelonFour;
    for (int cell = 205; cell < 216; ++cell) Merge().RemoveBoardItem(cell, board);
    Hear(MergeEvent::MERGE_BOARD_REFRESH);
    EXPECT_EQ(Merge().Scroll(board, 2).size(), 1u);
    EXPECT_THAT(deep->queued, ElementsAre(Pair(204, 1)));
    EXPECT_EQ(Merge().FindEmptyGrid(210, board), -1) << "what went takes nothing";
    ASSERT_EQ(heard.size(), 24u);
    EXPECT_EQ(heard[0], "MERGE_BOARD_REFRESH: 18 156 -1 0 1 -1");
    EXPECT_EQ(heard[23], "MERGE_BOARD_REFRESH: 18 215 -1 0 -1 -1");
    Merge().Scroll(board, 2);
    EXPECT_THAT(Merge().GetBoardItem(144, board)->replaceItems.Copy(), ElementsAre(ScrollingBoard::HiddenIn(144)));
    EXPECT_EQ(Merge().GetBoardItem(143, board)->id, -1);

    deep->scrolled = 27;
    Merge().Scroll(board, 2);
    EXPECT_EQ(deep->scrolled, 28);
    EXPECT_TRUE(Merge().Scroll(board, 2).empty());
    EXPECT_EQ(deep->scrolled, 28) << "the floor";
}

// ---- Writing

TEST_F(BoardsTest, AMadeItemStartsInTheStateThatItsKindAsksFor) {
    struct Case {
        int id;
        State asked, stored;
        int64_t activeSince;
    };
    int64_t now = noon / 1000 + 2;
    for (Case c : {Case{1, State::locked, State::locked, 7},
                   {31, State::open, State::time, 0},
                   {32, State::open, State::time, 7},
                   {33, State::open, State::open, now},
                   {777, State::bubble, State::bubble, 7}}) {
        SCOPED_TRACE(c.id);
        Platform::Clock::UseManual(now * 1000);
        Cell(0)->activeTime = 7;
        EXPECT_EQ(MergeManager::GetMergeItemStatus(Put(0, c.id, c.asked)), c.stored);
        EXPECT_EQ(Cell(0)->activeTime, static_cast<uint64_t>(c.activeSince));
    }
    Put(0, 33);
    Pass(450);
    float progress = 0;
    EXPECT_EQ(Merge().GetLeftActiveTime(0, Main, &progress), 150);
    EXPECT_FLOAT_EQ(progress, 0.75f);
    Pass(150);
    EXPECT_EQ(Merge().GetLeftActiveTime(0, Main), 0);
    Pass(-7200);
    EXPECT_EQ(Merge().GetLeftActiveTime(0, Main), 0) << "the clock was ahead";
}

TEST_F(BoardsTest, WritesAnnounceThemselvesWhenTheyAreWhole) {
    Put(3, 1);
    Hear(MergeEvent::MERGE_BOARD_REFRESH);
    Hear(MergeEvent::MERGE_BOARD_NEW_ITEM);
    Hear(MergeEvent::MergeItem);
    int charges = -1;
    EventDispatcher::Instance().AddEventListener(MergeEvent::MERGE_BOARD_REFRESH, Unowned([&](const BaseEvent&) {
                                                     charges = Merge().GetLeftProductCount(4, Main);
                                                     Merge().GetMergeItemCounts(Main);
                                                 }));
    BoardHooks::Instance().merged.Add(MergedOrder::Combo, Unowned([&](int cell, int item, Vec3) {
                                          heard.push_back("second " + std::to_string(cell + item));
                                      }));
    BoardHooks::Instance().merged.Add(MergedOrder::BalloonRace,
                                      Unowned([&](int, int, Vec3) { heard.push_back("first"); }));
    Merge().SetNewBoardItem(4, 22, State::open, Source::mergeOk, Main, 3, true, 21);
    Merge().SetNewBoardItem(5, 1, State::open, Source::product, Main, 4, false);
    Frame();
    EXPECT_THAT(heard, ElementsAre("MERGE_BOARD_REFRESH: 0 4 3 10 22 21", "first", "second 26",
                                   "MERGE_BOARD_NEW_ITEM: 0 4 3 10 22 21", "MERGE_BOARD_NEW_ITEM: 0 5 4 2 1 -1",
                                   "MergeItem: 0 4 22"));
    EXPECT_EQ(charges, 2);  // of 5, as its row says for a new one
    EXPECT_EQ(Merge().GetMergeItemCounts(Main), (Counts{{1, 2}, {22, 1}}));
}

TEST_F(BoardsTest, AFindIsNotedOnceAndMayBringAnOrder) {
    Config::OrderConfigManager::Instance().OrderCommonList.Read(R"([{"Id": 1, "WightLocgicLimit": 5}])");
    struct Orders : BoardOrders {
        Value CreateOrderForNewItem(int id) override {
            asked.push_back(id);
            return id == 3 ? Value(7) : Value();
        }
        std::vector<int> asked;
    } model;
    model.Use();
    int orders = 0;
    EventDispatcher::Instance().AddEventListener("TRY_CREATE_ORDER_REFRESH", Unowned([&](const BaseEvent& e) {
                                                     orders += (*e.datas[0].AsList())[0].As<int>();
                                                 }));
    Put(0, 3, State::locked);
    Put(1, 3);
    Put(2, 3);
    Merge().SetBoardItem(1, -1, Source::notDeal, Main);
    SetLevel(5);
    Put(3, 4);
    Frame();
    EXPECT_THAT(model.asked, ElementsAre(3));
    EXPECT_EQ(orders, 7);
    EXPECT_TRUE(Merge().IsUnLockMergeItem(4));
    EXPECT_THAT(Merge().unlockItems().unlockIds.Copy(), ElementsAre(3, 4));
    EXPECT_THAT(Merge().unlockItems().unlockLines.Copy(), ElementsAre(1));
}

// ---- Room

TEST_F(BoardsTest, TheNearestFreeCellIsFoundClockwise) {
    Fill(1);
    for (int free : {20, 37}) Merge().RemoveBoardItem(free, Main);
    EXPECT_EQ(Merge().FindEmptyGrid(28, Main), 37);
    Put(37, 1);
    EXPECT_EQ(Merge().FindEmptyGrid(20, Main), 20);
    EXPECT_EQ(Merge().FindEmptyGrid(20, Main, true), 20);

    // Around cell 31 all eight neighbours: up, then round to the right.
    for (int free : {23, 24, 25, 30, 32, 37, 38, 39}) Merge().RemoveBoardItem(free, Main);
    std::vector<int> order;
    for (int i = 0; i < 8; ++i) {
        order.push_back(Merge().FindEmptyGrid(31, Main));
        Put(order.back(), 1);
    }
    EXPECT_THAT(order, ElementsAre(38, 39, 32, 25, 24, 23, 30, 37));
    for (int free : {23, 30, 25, 39}) Merge().RemoveBoardItem(free, Main);
    EXPECT_EQ(Merge().GetSudokuEmptIndex(31, Main), 25);
}

TEST_F(BoardsTest, ABoardIsStuckWhenItIsFullAndNothingMerges) {
    struct Case {
        int a;
        State stateA;
        int b;
        State stateB;
        bool merges;
    };
    for (Case c : {Case{1, State::open, 1, State::open, true},
                   {1, State::open, 1, State::locked, true},
                   {1, State::open, 1, State::box, false},
                   {1, State::locked, 1, State::locked, false},
                   {1, State::open, 1, State::bubble, false},
                   {1, State::open, 2, State::open, false},
                   {4, State::open, 4, State::open, false},
                   {40, State::open, 40, State::open, true},
                   {41, State::open, 41, State::open, false},
                   {777, State::open, 777, State::open, false}}) {
        SCOPED_TRACE(testing::Message() << c.a << " and " << c.b << " in state " << int(c.stateB));
        Fill(13);
        Put(10, c.a, c.stateA);
        Put(50, c.b, c.stateB);
        EXPECT_EQ(Merge().MergeBoardIsFullAndCantMerge(Main), !c.merges);
    }
    Put(10, 30)->productCount = 1;  // a box that somebody has begun
    Put(50, 30);
    EXPECT_TRUE(Merge().MergeBoardIsFullAndCantMerge(Main));
    Merge().RemoveBoardItem(0, Main);
    EXPECT_FALSE(Merge().MergeBoardIsFullAndCantMerge(Main));
}
