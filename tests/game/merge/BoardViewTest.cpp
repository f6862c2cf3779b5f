#include "game/merge/board/MergeBoard.h"

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "config/global/GuideTables.h"
#include "framework/Feature.h"
#include "game/economy/EnergyModel.h"
#include "game/merge/FakeOrders.h"
#include "game/merge/MergeTest.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/model/MergeEvent.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/App.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Screen.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class BoardViewTest : public MergeTest {
protected:
    BoardViewTest() {
        Screen::SetSize(768, 1366);
        Views::Begin();
        Level(5);
        screen = Node::Create("Screen", &Node::Root());
        screen->Attach<ScreenCanvas>();
        view = Node::Create("Board", screen.Get());
        for (const char* name : {"Content", "Focus", "DragLayer", "FullShield"}) {
            Node* main = view->Find("Main") ? view->Find("Main") : Node::Create("Main", view.Get());
            Node* node = Node::Create(name, main);
            node->SetSizeDelta({700, 900});
            if (name[0] == 'C' || name[0] == 'F') node->Attach<Image>()->drawsNothing = true;
        }
        view->Find("Main/FullShield")->SetSizeDelta({2000, 2000});
        view->Find("Main/Focus")->Get<Image>()->catchesTouches = false;
    }

    void Level(int level) { SavedHome().level = level; }
    void Open() {
        board = view->Attach<MergeBoard>();
        Pass(0.5);
    }
    static void Pass(double seconds) {
        for (; seconds > 0; seconds -= 0.02) App::Frame(0.02);
    }
    Vec2 At(int cell, Vec2 beside = {}) const {
        return WorldToScreen(board->Content()->ToWorld(board->IndexToPos(cell) + Vec3{beside.x, beside.y, 0}));
    }
    void Touch(TouchPhase phase, Vec2 at, int finger = 0) {
        Input::Feed(finger, phase, at);
        Pass(0.02);
    }
    void Drag(int from, int to, Vec2 beside = {}, double rest = 0.5) {
        Touch(TouchPhase::Began, At(from));
        Touch(TouchPhase::Moved, (At(from) + At(to, beside)) * 0.5f);
        Touch(TouchPhase::Moved, At(to, beside));
        Touch(TouchPhase::Ended, At(to, beside));
        Pass(rest);
    }
    void Tap(int cell, double rest = 0.5) {
        Touch(TouchPhase::Began, At(cell));
        Touch(TouchPhase::Ended, At(cell));
        Pass(rest);
    }
    static int Id(int cell) { return Cell(cell)->id; }

    Ref<Node> screen, view;
    MergeBoard* board = nullptr;
};

TEST_F(BoardViewTest, PlacesBecomeCellsAndBack) {
    Open();
    Vec3 corner = board->IndexToPos(0);
    EXPECT_EQ(board->PosToIndex(board->IndexToPos(45)), 45);
    EXPECT_EQ(board->PosToIndex(corner + Vec3{-100, 0, 0}), 0);  // a little beside it still counts
    EXPECT_EQ(board->PosToIndex(corner + Vec3{-200, 0, 0}), -1);
    EXPECT_EQ(board->PosToIndex(board->IndexToPos(6) + Vec3{60, 0, 0}), -1);
    EXPECT_EQ(board->FindNearGrid(31, 1), (std::vector{37, 25, 30, 32, 38, 24, 23, 39}));
    EXPECT_EQ(board->FindNearGrid(0, 1), (std::vector{1, 7, 8}));
    EXPECT_TRUE(board->FindNearGrid(31, 0).empty());
}

TEST_F(BoardViewTest, AnItemWithoutAPictureCanBeSeen) {
    Put(10, 1);
    Open();
    const SpritePtr& icon = board->GetItem(10)->GetNode().Find("Icon")->Get<Image>()->GetSprite();
    ASSERT_TRUE(icon);
    EXPECT_EQ(icon->name, "question_mark");
}

TEST_F(BoardViewTest, DropsMergeMoveSwapOrGoHome) {
    struct Case {
        const char* what;
        int level, held, target;
        State state;
        Vec2 beside;
        int leftAt10, foundAt12;
    };
    const Case cases[] = {
        {"twins merge", 5, 1, 1, State::open, {}, -1, 2},
        {"a corner that reaches the twin is enough", 5, 1, 1, State::open, {-60, 40}, -1, 2},
        {"a free cell takes it", 5, 1, -1, State::open, {}, -1, 1},
        {"others swap", 5, 1, 11, State::open, {}, 11, 1},
        {"a cobweb holds only its twin", 5, 1, 11, State::locked, {}, 1, 11},
        {"a closed box takes nothing", 5, 1, 1, State::box, {}, 1, 1},
        {"beginners do not tidy up", 1, 1, -1, State::open, {}, 1, -1},
        {"but they merge", 1, 1, 1, State::open, {}, -1, 2},
    };
    Open();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Level(c.level);
        Fill(-1);
        Put(10, c.held);
        if (c.target > 0) Put(12, c.target);
        Merge().SetBoardItem(12, c.target, c.state, Source::notDeal, Main);
        Pass(0.5);
        Drag(10, 12, c.beside);
        EXPECT_EQ(Id(10), c.leftAt10);
        EXPECT_EQ(Id(12), c.foundAt12);
        for (int cell : {10, 12})
            if (MergeBoardItem* item = board->GetItem(cell)) {
                EXPECT_EQ(item->Id(), Id(cell));
                EXPECT_LT((item->GetNode().LocalPosition() - board->IndexToPos(cell)).Length(), 0.01f);
            }
    }
}

TEST_F(BoardViewTest, AToolUnderAWebOrInABubbleDoesNothing) {
    Open();
    for (State state : {State::locked, State::bubble}) {
        Put(10, 42, state);
        Put(12, 1, State::locked);
        Drag(10, 12);
        EXPECT_EQ(Id(10), 42);
        EXPECT_TRUE(Is(Cell(12), State::locked));
    }
}

TEST_F(BoardViewTest, NothingMergesWithARewardThatIsStillOnItsWay) {
    Put(10, 1);
    Open();
    Merge().SetNewBoardItem(12, 1, State::open, Source::rewards, Main, -1, /*isDispatchEvent=*/false);
    Drag(10, 12);
    EXPECT_EQ(Id(10), 1);
    EXPECT_EQ(Id(12), 1);
}

TEST_F(BoardViewTest, ATimeProducerWithoutRoomShowsThatItKeepsAnOutput) {
    Fill(4);
    Put(10, 23);
    Open();
    MergeTest::Pass(600);
    board->RefreshOneProduct(10);  // its own clock runs out before the board asks for outputs
    Pass(1);
    ASSERT_FALSE(Cell(10)->productItems.IsEmpty());
    EXPECT_TRUE(board->GetGridTransform(10)->Child("vfx_Output").IsActive());
}

TEST_F(BoardViewTest, AnItemThatFliesThroughATimeBoostersWaveLandsInItsCell) {
    Open();
    Merge().SetNewBoardItem(11, 1, State::open, Source::product, Main, 62);
    Pass(0.68);
    board->PlayTimeSpeedAnimation(10);
    Pass(1);
    EXPECT_LT((board->GetGridTransform(11)->LocalPosition() - board->IndexToPos(11)).Length(), 0.1f);
}

TEST_F(BoardViewTest, ATimeBoostersWaveLeavesTheItemUnderTheFinger) {
    Put(12, 1);
    Open();
    Touch(TouchPhase::Began, At(12));
    Touch(TouchPhase::Moved, At(17));
    Pass(0.12);
    board->PlayTimeSpeedAnimation(10);
    Pass(0.06);
    Touch(TouchPhase::Moved, At(31));
    Pass(0.5);
    EXPECT_LT((board->GetItem(12)->GetNode().Position() - board->IndexToPosition(31)).Length(), 0.01f);
    Touch(TouchPhase::Ended, At(31));
    Pass(0.5);
    EXPECT_LT((board->GetGridTransform(31)->LocalPosition() - board->IndexToPos(31)).Length(), 0.1f);
}

TEST_F(BoardViewTest, TheItemLiesUnderTheFingerInEveryFrame) {
    Put(10, 1);
    Open();
    Touch(TouchPhase::Began, At(10, {20, 10}));
    Touch(TouchPhase::Moved, At(10, {32, 10}));
    EXPECT_EQ(board->GetItem(10)->GetNode().LocalPosition().x, board->IndexToPos(10).x);  // not yet a fifth of a cell
    Touch(TouchPhase::Moved, At(17));
    Pass(0.12);
    for (int cell : {31, 45, 3}) {
        Touch(TouchPhase::Moved, At(cell));
        EXPECT_LT((board->GetItem(10)->GetNode().Position() - board->IndexToPosition(cell)).Length(), 0.01f);
    }
    Input::SetMultiTouch(true);  // a second finger takes it along
    Touch(TouchPhase::Began, At(50), 1);
    Touch(TouchPhase::Moved, At(4));  // and the first one no longer pulls at it, or drops it
    Touch(TouchPhase::Ended, At(4));
    EXPECT_LT((board->GetItem(10)->GetNode().Position() - board->IndexToPosition(50)).Length(), 0.01f);
    Touch(TouchPhase::Ended, At(50), 1);
    Input::SetMultiTouch(false);
    EXPECT_EQ(Id(50), 1);
    Pass(0.5);
    Drag(50, 20);
    EXPECT_EQ(Id(20), 1);
}

TEST_F(BoardViewTest, TheFirstTapSelectsTheNextOnesUse) {
    EnergyModel::Instance().SetEnergy(10);
    Put(31, 20);
    Open();
    Tap(31);
    EXPECT_EQ(board->SelectIndex(), 31);
    EXPECT_EQ(EnergyModel::Instance().EnergyNumber(), 10);
    Tap(31);
    Tap(31);
    EXPECT_EQ(EnergyModel::Instance().EnergyNumber(), 8);
    int made = 0;
    for (const auto& grid : board->Grids()) made += grid.board && grid.id != 20;
    EXPECT_EQ(made, 2);
}

TEST_F(BoardViewTest, ATapThatSlipsStaysATap) {
    Rows(R"({"id": 50, "type": 99, "next_level": -1, "produce_cost": [21]})");
    struct Case {
        const char* what;
        int neighbour;
        Vec2 press, release;
    };
    const Case cases[] = {
        {"onto a twin", 21, {40, 0}, {58, 0}},       {"near a twin", 21, {18, 0}, {37, 0}},
        {"onto another item", 11, {48, 0}, {51, 0}}, {"onto a free cell", -1, {40, 0}, {58, 0}},
        {"onto a goat", 50, {40, 0}, {58, 0}},
    };
    Open();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Fill(-1);
        Put(10, 21);
        if (c.neighbour > 0) Put(11, c.neighbour);
        EnergyModel::Instance().SetEnergy(10);
        Tap(10);
        Touch(TouchPhase::Began, At(10, c.press));
        Touch(TouchPhase::Moved, At(10, c.release));
        Touch(TouchPhase::Ended, At(10, c.release));
        Pass(0.5);
        EXPECT_EQ(EnergyModel::Instance().EnergyNumber(), 9);
        EXPECT_EQ(Id(10), 21);
    }
}

TEST_F(BoardViewTest, TwoThumbsThatTapTogetherMergeNothing) {
    EnergyModel::Instance().SetEnergy(10);
    Put(10, 21);
    Put(31, 21);
    Open();
    Tap(10);
    Input::SetMultiTouch(true);
    Touch(TouchPhase::Began, At(50), 2);  // another finger rests on a free cell
    for (auto [firstUp, lastUp] : {std::pair(0, 1), std::pair(1, 0)}) {
        const Vec2 places[] = {At(10), At(31)};
        for (int finger : {0, 1}) Touch(TouchPhase::Began, places[finger], finger);
        for (int finger : {firstUp, lastUp}) Touch(TouchPhase::Ended, places[finger], finger);
        Pass(0.5);
        EXPECT_TRUE(Id(10) == 21 && Id(31) == 21) << firstUp;
    }
    Input::SetMultiTouch(false);
    EXPECT_EQ(EnergyModel::Instance().EnergyNumber(), 8) << "the first thumb's taps count";
}

TEST_F(BoardViewTest, AButtonBelowTheShieldHearsItsTapsThoughAnotherFingerSlipsOnTheGround) {
    Open();
    Node* node = Node::Create("Button", board->Content());
    node->SetLocalPosition(board->IndexToPos(50));
    node->Attach<Image>()->drawsNothing = true;
    int taps = 0;
    node->Attach<Button>()->clicked.Add(Unowned([&] { ++taps; }));
    Input::SetMultiTouch(true);
    Touch(TouchPhase::Began, At(10));
    Touch(TouchPhase::Moved, At(12));
    Touch(TouchPhase::Began, At(50), 1);
    Touch(TouchPhase::Ended, At(12));
    Touch(TouchPhase::Ended, At(50), 1);
    Input::SetMultiTouch(false);
    EXPECT_EQ(taps, 1);
    Tap(50);
    EXPECT_EQ(taps, 2);
}

TEST_F(BoardViewTest, ATapDuringAMergeLessonDoesNotHoldUpTheDragThatFollows) {
    Config::TableGuide lesson;
    lesson.targetType = static_cast<int>(GuideTargetType::MergeItem);
    lesson.mergeStartIndex = 31;
    lesson.mergeEndIndex = 32;
    for (int cell : {31, 32}) Put(cell, 1);
    Open();
    GuideSubSystem::Instance().Trigger(&lesson);
    Tap(31, /*rest=*/0.1);
    Drag(31, 32);
    EXPECT_EQ(Id(32), 2);
    GuideSubSystem::Instance().CloseCurrent();
}

// Whatever is done, and however fast: every cell shows what the model says.
TEST_F(BoardViewTest, ARandomPlayerSeesTheBoardAsItIs) {
    ExpectError("ui_box_closed");
    ExpectError("no windows info inited");
    EnergyModel::Instance().SetEnergy(500);
    const State states[] = {State::open, State::open, State::locked, State::box};
    const int ids[] = {1, 2, 3, 11, 20, 21, 30, 40, 42, 42};
    auto draw = [](int below) { return Random::Shared().Int(0, below); };
    for (int cell = 0; cell < 63; ++cell)
        if (draw(3)) {
            Put(cell, ids[draw(10)], states[draw(4)]);
            Cell(cell)->unlockState = draw(2) ? State::locked : State::open;
        }
    Open();
    auto look = [&](int cell) {
        MergeBoardItem* view = board->GetItem(cell);
        if (!view) return std::string("empty");
        std::string marks;
        for (const char* mark : {"LockGround", "Lock", "box", "bubble", "Icon"})
            if (view->GetNode().Find(mark)->IsActiveSelf()) marks += std::string(" ") + mark;
        return std::to_string(view->Id()) + marks;
    };
    auto expected = [&](int cell) {
        int id = Id(cell), state = Cell(cell)->state;
        const char* marks = state == -1  ? " box"
                            : state == 0 ? " LockGround Lock Icon"
                            : state == 2 ? " bubble Icon"
                                         : " Icon";
        return id == -1 ? "empty" : std::to_string(id) + marks;
    };
    for (int turn = 0; turn < 400; ++turn) {
        int from = draw(63), to = draw(63);
        if (draw(8) == 0) board->PlayTimeSpeedAnimation(draw(63));
        Touch(TouchPhase::Began, At(from));
        if (draw(3))
            Touch(TouchPhase::Moved, At(to)), Touch(TouchPhase::Moved, At(to));
        else
            to = from;
        Touch(TouchPhase::Ended, At(to));
        if (turn % 40) continue;
        Pass(1);
        for (int cell = 0; cell < 63; ++cell) {
            ASSERT_EQ(look(cell), expected(cell)) << "cell " << cell << " after " << turn;
            Node* view = board->GetGridTransform(cell);
            ASSERT_TRUE(!view || (view->LocalPosition() - board->IndexToPos(cell)).Length() < 0.01f) << cell;
        }
    }
}

TEST_F(BoardViewTest, AMergedItemThatMovesOnAtOnceCanBeSwappedLater) {
    Put(10, 1);
    Put(12, 1);
    Put(30, 11);
    Open();
    Drag(10, 12, {}, 0);
    Drag(12, 40);
    Pass(1);
    Drag(30, 40);
    EXPECT_EQ(Id(40), 11);
    EXPECT_EQ(Id(30), 2);
}

TEST_F(BoardViewTest, WhoComesBackFindsTheBoardInOrderAndItsClocksRunning) {
    ExpectError("holds 10202");
    EnergyModel::Instance().SetEnergy(10);
    Put(31, 20);
    Put(10, 3, State::bubble);
    Open();
    Tap(31);
    Tap(31, 0.1);  // its output is on the way
    int made = std::ranges::find(board->Grids(), 1, &MergeBoard::Grid::id) - board->Grids().begin();
    view->SetActive(false);
    Pass(1);
    view->SetActive(true);
    Pass(0.1);
    EXPECT_LT((board->GetGridTransform(made)->LocalPosition() - board->IndexToPos(made)).Length(), 0.01f);
    Drag(31, made);
    EXPECT_EQ(Id(made), 20);
    Clock::Shift(61'000);
    Pass(4);
    EXPECT_FALSE(Merge().IsBubble(10, Main));
}

TEST_F(BoardViewTest, WhatAGoatWantsShowsForTwoSecondsOrUntilTheBoardIsLeft) {
    Rows(R"({"id": 50, "type": 99, "next_level": -1, "produce_cost": [1], "max_output_amount": 1})");
    Put(10, 50);
    Open();
    const Node* wishes = board->GetGridTransform(10)->Find("BubbleGroup");
    for (double rest : {0.1, 2.5}) {
        Tap(10, 0.1);
        EXPECT_TRUE(wishes->IsActiveSelf());
        Pass(rest);
        view->SetActive(false);
        view->SetActive(true);
        EXPECT_FALSE(wishes->IsActiveSelf());
    }
}

TEST_F(BoardViewTest, ATouchDoesNotSaveABubbleThatBursts) {
    ExpectError("holds 10202");
    Put(10, 3, State::bubble);
    Open();
    Clock::Shift(61'000);
    for (int i = 0; i < 60; ++i) Tap(10, 0.02);
    EXPECT_FALSE(Merge().IsBubble(10, Main));
}

TEST_F(BoardViewTest, WhatAnItemGivesFliesFromItsCell) {
    auto& flights = FlyObjectManager::Instance();
    UIManager::Instance().Init();
    Feature::Create("Bar").Window<UICurrencyGroupController>(UINameConst::UICurrencyGroup);
    CurrencyGroupManager::Instance().Show();
    Put(45, 92);
    Tables::MergeItemList.Read(R"([{"id": 92, "type": 6, "next_level": -1, "value": 5}])");
    Open();
    Tap(45);
    Tap(45, 0);
    EXPECT_EQ(Id(45), -1);
    ASSERT_GT(flights.EffectRoot().ChildCount(), 0);
    for (Node* flight : flights.EffectRoot().Children())
        EXPECT_LT((flight->Position() - board->IndexToPosition(45)).Length(), 1);
}

TEST_F(BoardViewTest, TheHintFollowsTheHeldItemToItsNewCell) {
    Open();
    Fill(-1);
    Put(20, 1, State::locked);
    Put(10, 1);
    Pass(0.5);
    ASSERT_EQ(board->MergeTipList(), (std::vector{20, 10}));
    Touch(TouchPhase::Began, At(10));
    Touch(TouchPhase::Moved, At(31));
    Put(40, 11);  // comes to rest meanwhile
    Pass(0.5);
    EXPECT_TRUE(board->MergeTipList().empty());
    Touch(TouchPhase::Ended, At(31));
    EXPECT_EQ(board->MergeTipList(), (std::vector{20, 31}));
}

TEST_F(BoardViewTest, WhoeverLeavesDuringAHintFindsTheItemsInPlace) {
    Fill(-1);
    for (int cell : {10, 11}) Put(cell, 1);
    Open();
    const Node& icon = *board->GetItem(10)->GetNode().Find("Icon");
    const Vec3 place = icon.LocalPosition();
    Pass(3);
    ASSERT_NE(icon.LocalPosition(), place);
    Tween::KillAll(/*complete=*/true);  // as the scene does
    view->SetActive(false);
    view->SetActive(true);
    EXPECT_EQ(icon.LocalPosition(), place);
    EXPECT_EQ(icon.LocalScale().x, 1);
}

TEST_F(BoardViewTest, AHintEndsWhenAnOrderWantsItsItem) {
    Rows(R"({"id": 50, "type": 99, "next_level": -1, "produce_cost": [3]})");
    FakeOrders orders;
    Fill(-1);
    for (int cell : {10, 11}) Put(cell, 1);
    for (int cell : {20, 21}) Put(cell, 11);
    Put(30, 3);
    Put(31, 50, State::time);
    Open();
    struct {
        int wanted;
        std::vector<int> hint;
    } steps[] = {{11, {10, 11}}, {1, {30, 31}}, {3, {}}};
    for (const auto& step : steps) {
        orders.needed[step.wanted] = 1;
        EventEnum::ORDER_REFRESH.Post(Main);
        Pass(0.1);
        EXPECT_EQ(board->MergeTipList(), step.hint) << "after an order for " << step.wanted;
    }
}

// As the bag does.
TEST_F(BoardViewTest, WhoeverLiesUnderTheFingerMayTakeTheItemBeforeItDrops) {
    Fill(-1);
    Put(10, 1);
    Put(11, 11);
    Put(20, 11, State::locked);
    Open();
    Node* bag = Node::Create("Bag", screen.Get());
    bag->SetAnchoredPosition({0, -600});
    board->AddEventObject(bag);
    bool takes = true;
    EventDispatcher::Instance().AddEventListener(MergeEvent::MERGE_BOARD_POINTERUP,
                                                 {bag, [&](const BaseEvent& event) {
                                                      if (takes && event.datas[0].AsObject<Node>() == bag)
                                                          Merge().RemoveBoardItem(board->ActiveIndex(), Main);
                                                  }});
    auto dragToBag = [&](int cell) {
        Touch(TouchPhase::Began, At(cell));
        Touch(TouchPhase::Moved, At(cell, {0, -60}));
        Touch(TouchPhase::Moved, WorldToScreen(bag->Position()));
        Touch(TouchPhase::Ended, WorldToScreen(bag->Position()));
        Pass(0.5);
    };
    dragToBag(10);
    EXPECT_EQ(Id(10), -1);
    EXPECT_EQ(board->SelectIndex(), -1);
    EXPECT_EQ(board->MergeTipList(), (std::vector{20, 11}));
    takes = false;
    dragToBag(11);
    EXPECT_EQ(Id(11), 11);
    EXPECT_LT((board->GetItem(11)->GetNode().LocalPosition() - board->IndexToPos(11)).Length(), 0.01f);
}

TEST_F(BoardViewTest, AHeldItemIsDroppedWhenTheProgramPausesAndStaysHomeWhenTheBoardIsHidden) {
    Put(10, 1);
    Open();
    Touch(TouchPhase::Began, At(10));
    Touch(TouchPhase::Moved, At(31));
    Touch(TouchPhase::Moved, At(31));
    App::Pause(true);
    App::Pause(false);
    Pass(0.5);
    EXPECT_EQ(Id(31), 1);
    Touch(TouchPhase::Ended, At(31));
    Touch(TouchPhase::Began, At(31));
    Touch(TouchPhase::Moved, At(10));
    Touch(TouchPhase::Moved, At(10));
    view->SetActive(false);
    Touch(TouchPhase::Ended, At(10));
    view->SetActive(true);
    Tap(31, 0.1);
    EXPECT_EQ(Id(31), 1);
    EXPECT_EQ(board->ActiveIndex(), -1);
    EXPECT_LT((board->GetItem(31)->GetNode().LocalPosition() - board->IndexToPos(31)).Length(), 0.01f);
}

}
