#include "spare/lists/SpareListsTest.h"

#include <memory>
#include <string>
#include <vector>

#include "platform/scene/LayoutGroup.h"
#include "spare/lists/ReuseItemBase.h"
#include "spare/lists/UIList.h"
#include "spare/lists/ring/CircleListDataSource.h"
#include "spare/lists/ring/CircleListView.h"
#include "spare/lists/ring/ListViewDataSource.h"
#include "spare/lists/tables/ScrollViewTable.h"
#include "spare/lists/tables/TableView.h"

namespace Game {

namespace {

using testing::ElementsAre;

TEST_F(SpareListsTest, SlotsHoldItemsOnlyNearTheViewport) {
    content->Attach<VerticalLayout>();
    UIList<NumberItem, int> list(*window, "Viewport/Content/Cell", UIListLayout::Vertical, nullptr);
    list.SetDatas(std::make_shared<std::vector<int>>(8));
    list.AddDataRange({80, 90, 100, 110});
    list.Select(8);
    for (int first : {6, 4}) list.ScrollTo(first, 0), list.Update(), Frame();
    for (int i = 0; i < 12; ++i)
        if (list.TryGetItem<NumberItem>(i)) heard.push_back(i);
    EXPECT_THAT(heard, ElementsAre(3, 4, 5, 6, 7, 8, 9));
    EXPECT_TRUE(list.TryGetItem<NumberItem>(8)->selected);
    EXPECT_EQ(list.TryGetItem<NumberItem>(9)->number, 90);
    ExpectAt(list.TryGetItem<NumberItem>(5)->GetViewObject(), {-100, 0});
    list.ClearDatas();
    EXPECT_EQ(list.GetContentSize(), 0);
    EXPECT_FALSE(list.GetSelectedData() || list.TryGetItem<NumberItem>(5));
}

TEST_F(SpareListsTest, FixedViewsFollowStepsAndFlings) {
    cell->Attach<ReuseItemBase>();
    auto* list = window->Attach<ReuseScrollView>();
    list->itemSize = 100;
    list->itemGenerate = 5;
    list->Setup(2, cell);
    list->Setup(100, cell);
    for (int first : {1, 2, 1, 50, 97, 0}) {
        ScrollDown(static_cast<float>(first) * 100);
        for (int row : {0, 2})
            ExpectAt(content->Find("item_" + std::to_string(first + row)), {0, 100 - static_cast<float>(row) * 100});
    }
    EXPECT_EQ(content->ChildCount(), 6);
}

TEST_F(SpareListsTest, ABottomUpListStopsAtItsFirstItem) {
    auto* list = window->Attach<Lists::ListView>();
    list->SetDataSource(std::make_shared<FiveCells<Lists::ListViewDataSource>>());
    list->GetDataSource().IsNeedCircle = false;
    list->SetVerticalFill(Lists::ListView::VerticalFillOrder::BOTTOM_UP, true);
    auto find = [&](int index) -> Node* {
        for (auto* found : content->GetInChildren<ScrollCell>(false))
            if (found->Idx == index) return &found->GetNode();
        return nullptr;
    };
    ExpectAt(find(4), {0, 100});
    ScrollDown(2000), Run(2);
    ExpectAt(find(0), {0, -100});
    ScrollDown(0);
    ExpectAt(find(4), {0, 100});
}

TEST_F(SpareListsTest, TheCarouselWrapsAndCentresItsSelection) {
    scroll->settings.horizontal = true;
    auto* list = window->Attach<CircleListView>();
    list->centerSelectTransform = Node::Create("Marker", content->Parent());
    list->SetDataSource(std::make_shared<FiveCells<CircleListDataSource>>());
    list->SetSelectDelegate(Unowned([&](int index, Node& node) { heard.push_back(index), shown[0] = &node; }));
    list->ReloadData(true);
    list->ScrollToIndex(3);
    for (int i = 0; i < 6; ++i) list->LeftScroll();
    Run(2);
    ExpectAt(shown[0], {});
    Drag({120, 0}), Run(2);
    EXPECT_THAT(heard, ElementsAre(3, 4, 0, 1, 2, 3, 4, 3));
    ExpectAt(shown[0], {});
    EXPECT_EQ(shown[0]->Get<CircleListCell>()->scale, 1);
    EXPECT_LE(content->ChildCount(), 8);
}

TEST_F(SpareListsTest, TheTableJumpsWalksAndFollowsItsScrollbar) {
    ScrollViewTable& table = MakeTable();
    table.m_Unit = 3;
    table.scrollbar = Node::Create("Bar", canvas)->Attach<Scrollbar>();
    table.SetData(3000);
    ExpectAt(shown.at(0), {-100, 100});
    ExpectAt(shown.at(5), {100, 0});
    table.SetIndex(1501.5f), Frame();
    EXPECT_EQ(table.index, 1500);
    ExpectAt(shown.at(1500), {-100, 150});
    table.NearIndex(1518), Frame();
    ExpectAt(shown.at(1518), {-100, 100});
    for (int i = 0; i < 50; ++i) ScrollDown(scroll->ContentPosition().y + 200);
    ExpectAt(shown.at(1818), {-100, 100});
    table.scrollbar->SetValue(0), Run(1);
    ExpectAt(shown.at(2999), {100, -100});
    EXPECT_LE(content->ChildCount(), 22);
}

TEST_F(SpareListsTest, TheTableLimitsAndReportsAPullFromAnyCorner) {
    ScrollViewTable& table = MakeTable();
    scroll->settings = {.horizontal = true, .vertical = false};
    table.m_Axis = ScrollViewTable::Axis::Horizontal;
    table.m_Corner = ScrollViewTable::Corner::RightBottom;
    table.onDragFront = Unowned([&] { heard.push_back(1); });
    table.onEndDragFront = Unowned([&] { heard.push_back(2), ExpectAt(shown.at(0), {40, -100}); });
    table.SetData(50);
    Drag({-300, 0}), Run(2);
    EXPECT_THAT(heard, ElementsAre(1, 2));
    ExpectAt(shown.at(0), {100, -100});
    table.m_Fixed = true;
    table.SetData(2);
    Drag({100, 0});
    ExpectAt(shown.at(0), {100, -100});
    table.SetData(0), Frame();
    EXPECT_TRUE(shown.empty());
}

TEST_F(SpareListsTest, TheTableViewAlignsPrependsAndScrolls) {
    using enum Lists::GridViewAlignment;
    TableSource source;
    source.pattern = cell->Attach<Lists::TableViewCell>();
    auto* table = window->Attach<Lists::TableView>();
    auto loaded = [&](int index) { return &Ref(table->GetLoadedCell<Lists::TableViewCell>(index))->GetNode(); };
    EXPECT_THROW(table->ReloadData(), std::logic_error);
    table->dataSource = &source;
    table->marginDataSource = &source;
    EXPECT_THROW(table->ReloadData(7), std::out_of_range);
    for (auto [alignment, x] : {std::pair{RightOrTop, 100.f}, {LeftOrBottom, -100.f}, {Center, 0.f}}) {
        source.alignment = alignment;
        table->ReloadData();
        ExpectAt(loaded(6), {x, -130});
    }
    source.perRow = 1;
    source.count = 1000;
    table->ReloadData(500);
    source.count += 2;
    table->PrependData();
    ExpectAt(loaded(502), {0, 100});
    table->ScrollToCellAtIndex(9, 0.5f, Unowned([&] { heard.push_back(9); }));
    table->ScrollToCellAtIndex(3, 0.5f, Unowned([&] { heard.push_back(3); }));
    Run(1);
    EXPECT_THAT(heard, ElementsAre(9, 3));
    ExpectAt(loaded(3), {0, 100});
    EXPECT_LE(window->GetInChildren<Lists::TableViewCell>().size(), 8u);
}

}

}
