// Plays a board as an event would bring it: a derived view, rules of its own, mines, and rows that scroll.
#include "game/merge/MergeTest.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/model/BoardKind.h"
#include "game/merge/rules/Producing.h"
#include "platform/App.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

using namespace Game;
using testing::ElementsAre;

namespace {

constexpr auto Quarry = MergeBoardEnum::SummerWatermelonFour;
constexpr int QuarryWidth = 6, QuarryHeight = 12, FirstInSight = 24;
constexpr int Rock = 50, Rubble = 51, Gem = 52, Pump = 53, Doll = 54, RockCell = 32;

struct QuarryRules : EventBoard {
    std::vector<BoardCell> Layout() const override {
        std::vector<BoardCell> cells(QuarryWidth * QuarryHeight);
        std::fill_n(cells.begin(), FirstInSight, BoardCell{.itemId = 11});
        cells[RockCell] = {.itemId = Rock, .replaceItems = {Rubble}};
        cells[RockCell + 1] = {.itemId = 12, .state = MergeItemStatus::box, .unlockState = MergeItemStatus::open};
        return cells;
    }
    int RowsScrolled() const override { return scrolled; }
    void OnScrolled(int rows) override { scrolled += rows; }
    const TableMergeItem* MergeToProductActivity(int cell, const TableMergeItem&, const TableMergeItem&) override {
        BoardRules::ProductOrQueue(Quarry, cell, Gem);
        return nullptr;
    }
    void OnUseItem(int, int itemId) override { used.push_back(itemId); }
    void QueueItem(int itemId, int) override { queued.push_back(itemId); }
    bool CanMine() const override { return true; }
    bool HasHoe() const override { return hoes > 0; }
    bool SpendHoe() override { return hoes > 0 && hoes--; }

    int hoes = 3, scrolled = 0;
    std::vector<int> used, queued;
};

struct QuarryView : MergeBoard {
    void InitBoardId() override { SetBoardID(Quarry); }
    void FlyItemToUnSet(int id, Vec3, Callback<> landed) override { flown.emplace_back(id, bool(landed)); }
    std::vector<std::pair<int, bool>> flown;
};

class EventBoardTest : public MergeTest {
protected:
    EventBoardTest() {
        Tables::MergeItemList.Read(R"([
            {"id": 1, "type": 1, "level": 1, "in_line": 1, "next_level": 2},
            {"id": 2, "type": 1, "level": 2, "in_line": 1, "next_level": -1, "merge_output": 91},
            {"id": 11, "type": 1, "level": 1, "in_line": 2, "next_level": -1},
            {"id": 12, "type": 1, "level": 1, "in_line": 3, "next_level": -1},
            {"id": 91, "type": 6, "level": 1, "in_line": 9, "next_level": -1},
            {"id": 50, "type": 200, "next_level": -1, "output": [1, 12, 12]},
            {"id": 51, "type": 200, "next_level": -1, "output": [1], "power": [1], "output_amount": 3},
            {"id": 52, "type": 101, "next_level": -1},
            {"id": 53, "type": 1, "next_level": -1, "output": [1], "power": [1], "output_amount": 3, "output_cost": [1, 0]},
            {"id": 54, "type": 99, "subType": 1, "next_level": -1, "produce_cost": [1]}])");
        SetLevel(5);
        Registry<BoardKind>::Add({.id = Quarry,
                                  .name = "Quarry",
                                  .width = QuarryWidth,
                                  .height = QuarryHeight,
                                  .note = "",
                                  .scrolls = true,
                                  .coverColor = 0xFFE08A,
                                  .hoeSeconds = 1});
        Registry<EventBoardRow>::Add({Quarry, rules});
        Screen::SetSize(768, 1366);
        Views::Begin();
        Node* screen = Node::Create("Screen", &Node::Root());
        screen->Attach<ScreenCanvas>();
        Node* view = Node::Create("Board", screen);
        Node* main = Node::Create("Main", view);
        for (const char* name : {"Content", "Focus", "DragLayer", "FullShield"})
            Node::Create(name, main)->SetSizeDelta({600, 1200});
        for (const char* name : {"Content", "FullShield"}) main->Find(name)->Attach<Image>()->drawsNothing = true;
        board = view->Attach<QuarryView>();  // before the model has made its board
        Merge().Refresh(Quarry);
        Wait(0.5);
    }

    static void Wait(double seconds) {
        for (; seconds > 0; seconds -= 0.02) App::Frame(0.02);
    }
    void Touch(TouchPhase phase, int cell) {
        Input::Feed(0, phase, WorldToScreen(board->IndexToPosition(cell)));
        Wait(0.02);
    }
    void Tap(int cell) {
        Touch(TouchPhase::Began, cell);
        Touch(TouchPhase::Ended, cell);
    }
    void Hold(int from, int over) {
        Touch(TouchPhase::Began, from);
        Touch(TouchPhase::Moved, over);
    }
    void Drag(int from, int to) {
        Hold(from, to);
        Touch(TouchPhase::Ended, to);
        Wait(1);
    }
    static void Lay(int cell, int id, State state = State::open) {
        Merge().SetNewBoardItem(cell, id, state, Source::none, Quarry);
    }
    static int Stored(int cell) { return Merge().GetBoardItem(cell, Quarry)->id; }
    static int Owned(int id) { return Merge().GetMergeItemCounts(Quarry).Get(id); }
    int Shown(int cell) const { return board->GetGridByIndex(cell)->id; }

    std::shared_ptr<QuarryRules> rules = std::make_shared<QuarryRules>();
    QuarryView* board = nullptr;
};

TEST_F(EventBoardTest, AHitIsSavedAtOnceAndShownAsTheHoeStrikes) {
    for (int cell = FirstInSight; cell < QuarryWidth * QuarryHeight - 1; ++cell)
        if (Stored(cell) < 0) Lay(cell, 11);
    Tap(RockCell);
    EXPECT_EQ(rules->hoes, 2);
    EXPECT_EQ(Stored(71), 1);
    EXPECT_EQ(Stored(RockCell), Rubble);
    EXPECT_THAT(rules->queued, ElementsAre(12, 12));
    EXPECT_EQ(Shown(71), -1);

    Wait(0.2);
    EXPECT_EQ(Shown(71), 1);
    EXPECT_THAT(board->flown, ElementsAre(std::pair(12, false), std::pair(12, true)));
    EXPECT_EQ(Shown(RockCell), Rock);
    Lay(40, Rubble);
    Merge().RemoveBoardItem(41, Quarry);
    Tap(40);
    EXPECT_EQ(rules->hoes, 2) << "one hit at a time";
    Wait(1);
    EXPECT_EQ(Shown(RockCell), Rubble);
    const Node& pips = *board->GetGridTransform(RockCell)->FindDeep("CleanGroup");
    EXPECT_TRUE(pips.Child("Slider/Slider0/On").IsActive());
    EXPECT_FALSE(pips.Child("Slider/Slider2").IsActive()) << "this mine takes two hits";

    // The window closes under the last hit.
    Tap(RockCell);
    board->GetNode().SetActive(false);
    EXPECT_EQ(Shown(RockCell), -1);
    EXPECT_EQ(Shown(41), 1);
    EXPECT_EQ(board->GetItem(RockCell + 1)->State(), State::open);
    EXPECT_FALSE(board->IsDigging());
}

TEST_F(EventBoardTest, AMineGlowsWhileAHoeCouldStrikeIt) {
    auto glows = [this] { return board->GetGridTransform(RockCell)->FindDeep("Fx_Icon")->IsActive(); };
    Wait(1);  // The board looks once a second.
    EXPECT_TRUE(glows());
    Tap(RockCell);
    Wait(0.7);
    ASSERT_TRUE(board->IsDigging());
    EXPECT_FALSE(glows());
    Wait(1.3);
    EXPECT_TRUE(glows());
    rules->hoes = 0;
    Wait(1);
    EXPECT_FALSE(glows());
}

TEST_F(EventBoardTest, AMineIsNoProducerAndLeavesNoPipsBehind) {
    Lay(40, Rubble);
    EXPECT_EQ(BoardRules::OperateItem(Quarry, 40), Tap::None);
    EXPECT_EQ(BoardRules::ReleaseTimedOutputs(Quarry, 40), 0);
    EXPECT_EQ(Owned(1), 0);

    Merge().GetBoardItem(40, Quarry)->replaceItems.Add(12);
    Tap(40);
    Wait(2);
    EXPECT_EQ(Stored(40), 12);
    EXPECT_EQ(Owned(1), 1);
    EXPECT_FALSE(board->GetGridTransform(40)->FindDeep("CleanGroup")->Child("Slider").IsActive());
    EXPECT_EQ(Merge().GetBoardItem(40, Quarry)->mineIndex, 0);
}

TEST_F(EventBoardTest, MinesAndRestingDollsStayWhereTheyAre) {
    Drag(RockCell, 50);
    EXPECT_EQ(Stored(RockCell), Rock);
    EXPECT_EQ(rules->hoes, 3);
    Lay(44, 12);
    Lay(45, Doll);
    for (int cell : {RockCell, 45}) Drag(44, cell);
    EXPECT_EQ(Stored(44), 12);

    struct : DollEvent {
        bool IsOpen() const override { return true; }
    } dolls;
    dolls.Use();
    Lay(46, Doll, State::time);
    Tap(46);
    EXPECT_TRUE(board->GetItem(46)->Child("BubbleGroup").IsActive());
}

TEST_F(EventBoardTest, RowsThatScrolledAwayTakeNothing) {
    Merge().Scroll(Quarry, 2);
    EXPECT_EQ(Shown(12), 11);
    EXPECT_EQ(Shown(11), -1);

    Vec3 tapped;
    BoardHooks::Instance().energyTapped.Add(EnergyTapOrder::Other,
                                            Unowned([&](const EnergyTap& tap) { tapped = tap.position; }));
    Lay(57, Pump);
    Tap(57);
    Tap(57);
    EXPECT_EQ(Stored(58), 1);
    EXPECT_EQ(tapped, board->IndexToPosition(57));
    Wait(1);
    Drag(58, 64);
    EXPECT_EQ(Stored(58), 1);
}

TEST_F(EventBoardTest, AMergeDropsBothExperienceAndTheEventsToken) {
    for (int cell : {50, 52}) Lay(cell, 1);
    Drag(50, 52);
    EXPECT_EQ(Stored(52), 2);
    EXPECT_EQ(Owned(91), 1);
    ASSERT_EQ(Owned(Gem), 1);

    int gem = board->GetGridById(Gem);
    Tap(gem);
    Tap(gem);
    EXPECT_THAT(rules->used, ElementsAre(Gem));
    EXPECT_EQ(Owned(Gem), 0) << "no row takes it, and it is spent all the same";
}

TEST_F(EventBoardTest, AnItemWithdrawnDuringADragTakesNoOtherWithIt) {
    for (int other : {48, 52}) {
        Lay(50, 1);
        Lay(other, 11);
        Hold(50, other);
        EXPECT_TRUE(Merge().RemoveBoardItems(Quarry, {1}));
        Touch(TouchPhase::Ended, other);
        Wait(1);
        EXPECT_EQ(Owned(1), 0);
        EXPECT_EQ(Owned(11), 1);
        Merge().RemoveBoardItems(Quarry, {11});
    }
}

TEST_F(EventBoardTest, ABubblesTagShowsWhatIsSaved) {
    Lay(50, 1, State::bubble);
    MergeItemPtr bubble = Merge().GetBoardItem(50, Quarry);
    bubble->openTime = Now();
    bubble->bubbleDiscount = 80;
    board->RefreshOneProduct(50);
    EXPECT_EQ(board->GetItem(50)->Child<Text>("bubble/Tag/Text").GetText(), "-20%");
}

}
