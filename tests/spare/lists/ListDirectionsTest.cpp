// The lists in their other directions, and while their data changes.
#include <array>
#include <memory>
#include <numeric>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "platform/scene/LayoutGroup.h"
#include "spare/lists/ReuseScrollView.h"
#include "spare/lists/SpareListsTest.h"
#include "spare/lists/UIList.h"
#include "spare/lists/ring/CircleListDataSource.h"
#include "spare/lists/ring/CircleListView.h"

namespace Game {

namespace {

using testing::ElementsAre;

class ListDirectionsTest : public SpareListsTest {
protected:
    void ScrollAcross() { scroll->settings = {.horizontal = true, .vertical = false}; }
    static auto Numbers(size_t count) {
        auto numbers = std::make_shared<std::vector<int>>(count);
        std::iota(numbers->begin(), numbers->end(), 0);
        return numbers;
    }
    static int NodesFrom(const Node& node) {
        int count = 1;
        for (const Node* child : node.Children()) count += NodesFrom(*child);
        return count;
    }
    // Its rows are 100 deep, with a margin of 10 before each.
    Lists::TableView& MakeTableView(int count) {
        source.count = count;
        source.perRow = 1;
        source.pattern = cell->Attach<Lists::TableViewCell>();
        tableView = window->Attach<Lists::TableView>();
        tableView->dataSource = &source;
        tableView->marginDataSource = &source;
        return *tableView;
    }
    Node* Loaded(int index) const {
        auto* found = tableView->GetLoadedCell<Lists::TableViewCell>(index);
        return found ? &found->GetNode() : nullptr;
    }

    TableSource source;
    Lists::TableView* tableView = nullptr;
};

TEST_F(ListDirectionsTest, ASidewaysListOfSlotsNeedsFewNodes) {
    ScrollAcross();
    content->Attach<HorizontalLayout>()->SetRules({.padding{.left = 20}, .spacing{10, 0}, .align{0.5f, 0.5f}});
    content->Attach<FitContent>()->SetFit(/*toWidth=*/true, /*toHeight=*/false);
    UIList<NumberItem, int> list(*window, "Viewport/Content/Cell", UIListLayout::Horizontal, nullptr);
    list.SetDatas(Numbers(10000));
    list.ScrollTo(500, 0.2f);
    for (int i = 0; i < 15; ++i) list.Update(), Frame();
    EXPECT_EQ(list.GetContentSize(), 20 + 110 * 10000);
    EXPECT_EQ(list.GetScrollPos(), list.GetItemPosition(500));
    auto* item = list.TryGetItem<NumberItem>(501);
    ASSERT_TRUE(item);
    ExpectAt(item->GetViewObject(), {10, 0});
    EXPECT_NEAR(item->closeness, 1 - 160 / 600.f, 1e-3);
    EXPECT_LT(NodesFrom(*window), 30);

    const Ref<Node> view = item->GetViewObject();
    list.Dispose(), Frame();
    EXPECT_FALSE(view);
    EXPECT_EQ(content->ChildCount(), 1);
}

TEST_F(ListDirectionsTest, AGridOfSlotsFindsItsColumnsAndShowsItsLastRow) {
    content->Attach<GridLayout>()->SetRules({.padding{.left = 20, .right = 20}, .spacing{10, 0}, .cellSize{80, 100}});
    UIList<NumberItem, int> list(*window, "Viewport/Content/Cell", UIListLayout::Grid, nullptr);
    list.SetDatas(Numbers(32));
    list.Update(), Frame();
    scroll->SetVerticalPosition(0);
    list.Update(), Frame();
    ASSERT_TRUE(list.TryGetItem<NumberItem>(31));
    ExpectAt(list.TryGetItem<NumberItem>(31)->GetViewObject(), {0, -100});
    list.SetDatas(Numbers(2));
    for (int i = 0; i < 100; ++i) list.Update(), Frame();
    ExpectAt(list.TryGetItem<NumberItem>(1)->GetViewObject(), {0, 100});
}

TEST_F(ListDirectionsTest, FixedViewsRunInEveryDirection) {
    const struct {
        ScrollType type;
        VerticalType vertical;
        HorizontalType horizontal;
        Vec2 forward;
    } ways[] = {{ScrollType::Vertical, VerticalType::BottomToTop, {}, {0, 1}},
                {ScrollType::Horizontal, {}, HorizontalType::LeftToRight, {1, 0}},
                {ScrollType::Horizontal, {}, HorizontalType::RigthToLeft, {-1, 0}}};
    cell->SetParent(window);
    for (const auto& way : ways) {
        content->DestroyChildren(), Frame();
        content->SetPlacement({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {}, {300, 300}});
        scroll->settings = {.horizontal = way.forward.x != 0, .vertical = way.forward.y != 0};
        auto* list = window->Attach<ReuseScrollView>();
        list->type = way.type;
        list->verticalType = way.vertical;
        list->horizontalType = way.horizontal;
        list->itemSize = 100;
        list->itemGenerate = 4;
        list->Setup(20, cell);
        for (int first : {0, 1, 3, 2, 17, 16, 15, 0}) {
            scroll->SetContentPosition(way.forward * (-100.f * static_cast<float>(first))), Frame();
            ExpectAt(content->Find("item_" + std::to_string(first)), way.forward * -100);
            ExpectAt(content->Find("item_" + std::to_string(first + 2)), way.forward * 100);
        }
        list->RemoveNow();
    }
}

TEST_F(ListDirectionsTest, TheRingGoesOnAfterACellLongerThanTheViewport) {
    struct OneLongCell : FiveCells<ScrollDataSource> {
        Vec2 CellSizeForIndex(OptimizeScrollView&, int index) override { return {100, index == 1 ? 800.f : 100.f}; }
    };
    auto* list = window->Attach<OptimizeScrollView>();
    list->SetDataSource(std::make_shared<OneLongCell>());
    list->ReloadData(/*resetPos=*/true);
    for (float distance : {300.f, 890.f}) ScrollDown(distance);
    for (auto* found : content->GetInChildren<ScrollCell>(/*hiddenToo=*/false)) heard.push_back(found->Idx);
    EXPECT_THAT(heard, testing::UnorderedElementsAre(1, 2, 3, 4));
}

TEST_F(ListDirectionsTest, AnUprightCarouselStopsAtItsEnds) {
    auto* list = window->Attach<CircleListView>();
    list->centerSelectTransform = Node::Create("Marker", content->Parent());
    list->SetDataSource(std::make_shared<FiveCells<CircleListDataSource>>());
    list->GetDataSource().IsNeedCircle = false;
    list->SetSelectDelegate(Unowned([&](int index, Node& node) { heard.push_back(index), shown[0] = &node; }));
    list->ReloadData(/*resetPos=*/true);
    list->ScrollToIndex(3);
    ExpectAt(shown[0], {});
    for (int i = 0; i < 2; ++i) list->LeftScroll(), Run(1);
    ExpectAt(shown[0], {});
    Drag({0, -640}), Run(2);
    list->RightScroll(), Run(1);
    ExpectAt(shown[0], {});
    EXPECT_THAT(heard, ElementsAre(3, 4, 4, 0, 0));
}

// Flings of every speed must leave each cell where its index says, and must end exactly on the ends of the data.
TEST_F(ListDirectionsTest, TheTableKeepsItsRowsInPlaceFromEveryCorner) {
    using Table = ScrollViewTable;
    Table& table = MakeTable();
    table.m_Unit = 2;
    for (int variant = 0; variant < 32; ++variant) {
        SCOPED_TRACE(variant);
        const bool across = variant & 1;
        table.m_Axis = across ? Table::Axis::Horizontal : Table::Axis::Vertical;
        table.m_Corner = static_cast<Table::Corner>(variant >> 1 & 3);
        table.m_Center = variant & 8;
        table.m_Anchor = variant & 16 ? 0.5f : 0;
        scroll->settings = {.horizontal = across, .vertical = !across};
        Vec2 forward{0, variant & 2 ? 1.f : -1.f}, sideways{variant & 4 ? -1.f : 1.f, 0};
        if (across) std::swap(forward, sideways);
        const Vec2 firstInRow = sideways * (table.m_Center ? -50.f : -100.f);
        table.SetData(200);
        table.SetIndex(0), Frame();
        ExpectAt(shown[0], forward * -100 + firstInRow);

        table.SetIndex(101), Frame();
        const float focus = 300 * table.m_Anchor - 150;
        ExpectAt(shown[100], forward * focus + firstInRow);
        ExpectAt(shown[101], forward * focus + firstInRow + sideways * 100);
        int row = 50;
        for (int rows : {1, 7, -2, 14, 14, -14, -14, -14, -14, 3}) {
            scroll->SetContentPosition(scroll->ContentPosition() - forward * (100.f * static_cast<float>(rows))),
                Frame();
            row += rows;
            EXPECT_EQ(table.index, 2 * row);
            ExpectAt(shown[2 * row], forward * focus + firstInRow);
            EXPECT_LE(shown.size(), 10u);
        }
        for (float way : {1.f, -1.f}) {
            table.SetIndex(100 + 80 * way);
            scroll->SetVelocity(forward * (-5000 * way)), Run(3);
            ExpectAt(shown[way > 0 ? 198 : 0], forward * (100 * way) + firstInRow);
        }
        table.Clear();
        shown.clear();
    }
}

TEST_F(ListDirectionsTest, TheTableHandsOutItsItemsAndReportsAPullAtTheBack) {
    ScrollViewTable& table = MakeTable();
    table.onRender = Unowned([&](int index, Node& node, const std::any& item) {
        node.SetSize({100, std::any_cast<float>(item)});
        shown[index] = &node;
    });
    table.onDragBack = Unowned([&] { heard.push_back(1); });
    table.onEndDragBack = Unowned([&] { heard.push_back(2); });
    table.m_Unit = 2;
    table.m_Align = 1;
    table.SetData({40.f, 200.f, 150.f});
    ExpectAt(shown.at(0), {-100, -30});
    Drag({0, 400}), Run(2);
    EXPECT_THAT(heard, ElementsAre(1, 2));
    ExpectAt(shown.at(2), {-100, -75});
}

TEST_F(ListDirectionsTest, AHandleGrabbedByItsEdgeDoesNotJump) {
    auto* bar = Add("Bar", canvas, {0, 300, 200, 20})->Attach<Scrollbar>();
    bar->SetSize(0.5f);
    Press({5, 310}), Move({25, 310}), Move({35, 310}), Release({35, 310});
    EXPECT_NEAR(bar->Value(), 0.3f, 1e-3);
}

TEST_F(ListDirectionsTest, ATableViewFromTheRightGrowsAtBothEnds) {
    ScrollAcross();
    content->SetPlacement({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {}, {300, 300}});
    Lists::TableView& table = MakeTableView(20);
    source.perRow = 2;
    table.SetDirection(Lists::TableViewDirection::RightToLeft);
    content->SetSize({content->Size().x, 300});
    table.ReloadData(0);
    ExpectAt(Loaded(0), {100, 75});
    ExpectAt(Loaded(3), {-10, -75});
    table.ScrollToCellAtIndex(6, /*withUpperMargin=*/true);
    source.count += 10;
    table.AppendData();
    ExpectAt(Loaded(6), {90, 75});
    source.count += 4;
    table.PrependData(), Run(1);
    ExpectAt(Loaded(10), {90, 75});
    --source.count;
    EXPECT_THROW(table.AppendData(), std::logic_error);
    EXPECT_THROW(table.RearrangeData(), std::logic_error);
}

TEST_F(ListDirectionsTest, RowsThatArriveDuringADragStayBelowTheFinger) {
    MakeTableView(20).ReloadData(2);
    Press({}), Move({0, -20}), Move({0, -40});
    const Vec2 before = MiddleOf(*Loaded(2)).XY();
    source.count += 30;
    tableView->PrependData();
    Move({0, -50});
    ExpectAt(Loaded(32), before + Vec2{0, -10});
    EXPECT_LT(scroll->Velocity().Length(), 1000);

    Release({0, -50});
    tableView->ScrollToCellAtIndex(5), Run(1);  // the jump ends the glide
    ExpectAt(Loaded(5), {0, 100});
}

TEST_F(ListDirectionsTest, ATableViewReportsEachEndOnce) {
    struct Ends : Lists::IUITableViewReachable {
        void TableViewReachedTopmostOrRightmost(Lists::TableView&) override { said += "+top "; }
        void TableViewLeftTopmostOrRightmost(Lists::TableView&) override { said += "-top "; }
        void TableViewReachedBottommostOrLeftmost(Lists::TableView&) override { said += "+end "; }
        void TableViewLeftBottommostOrLeftmost(Lists::TableView&) override { said += "-end "; }
        float TableViewReachableEdgeTolerance(Lists::TableView&) override { return 20; }
        std::string said;
    } ends;
    MakeTableView(10).reachable = &ends;
    tableView->ReloadData();
    for (float distance : {10.f, 30.f, 790.f, 800.f, 0.f}) ScrollDown(distance);
    EXPECT_EQ(ends.said, "-top +end +top -end ");
}

TEST_F(ListDirectionsTest, CellsOutOfViewFollowTheirLifeCycle) {
    using enum Lists::TableViewCellLifeCycle;
    const struct {
        Lists::TableViewCellLifeCycle lifeCycle;
        size_t loaded, idleAfterUnloading;
    } cases[] = {{RecycleWhenDisappeared, 3, 3}, {RecycleWhenReloaded, 6, 6}, {DestroyWhenDisappeared, 3, 0}};
    Lists::TableView& table = MakeTableView(20);
    auto idle = [&] { return window->Child("ReusableCells").Children().size(); };
    for (const auto& each : cases) {
        source.lifeCycle = each.lifeCycle;
        table.ReloadData(0);
        table.ScrollToCellAtIndex(10), Frame();
        EXPECT_EQ(table.GetAllLoadedCells().size(), each.loaded);
        table.UnloadData(), Frame();
        EXPECT_EQ(idle(), each.idleAfterUnloading);
        table.DestroyCachedReusableCells(), Frame();
        EXPECT_EQ(window->GetInChildren<Lists::TableViewCell>().size(), 1u);  // the pattern
    }
    table.SetIgnoreCellLifeCycle(true);
    EXPECT_EQ(table.GetAllLoadedCells().size(), 20u);
}

}

}
