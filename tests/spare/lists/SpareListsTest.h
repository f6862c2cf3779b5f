#pragma once
#include <any>
#include <map>

#include "spare/lists/UIListItem.h"
#include "spare/lists/ring/ScrollDataSource.h"
#include "spare/lists/tables/ScrollViewTable.h"
#include "spare/lists/tables/TableView.h"
#include "ui/lists/ListsTest.h"

namespace Game {

// Notes which cells a list shows, and where.
class SpareListsTest : public ListsTest {
protected:
    void ScrollDown(float distance) { scroll->SetContentPosition({0, distance}), Frame(); }
    Vec3 MiddleOf(const Node& node) const { return window->ToLocal(node.ToWorld(node.LocalRect().Center())); }
    void ExpectAt(const Node* node, Vec2 at) const {
        ASSERT_TRUE(node);
        Vec2 found = MiddleOf(*node).XY();
        EXPECT_LT((found - at).Length(), 1.2f) << found.x << ' ' << found.y;
    }
    ScrollViewTable& MakeTable() {
        auto* table = content->Attach<ScrollViewTable>();
        table->m_Item = cell;
        table->m_Axis = ScrollViewTable::Axis::Vertical;
        table->onRender = Unowned([this](int index, Node& node, const std::any&) { shown[index] = &node; });
        table->onRelease = Unowned([this](int index, Node&, const std::any&) { shown.erase(index); });
        return *table;
    }

    std::map<int, Node*> shown;
};

struct NumberItem : UIListItem<int> {
    void InitUI(Node&) override {}
    void OnDispose() override {}
    void OnSelected(bool on) override { selected = on; }
    void OnBindData(const int& data) override { number = data; }
    void OnDistancePercentFromViewCenter(float value) override { closeness = value; }
    float closeness = 0;
    bool selected = false;
    int number = -1;
};

template <class Base>
struct FiveCells : Base {
    int NumberOfCellsInTableView() override { return 5; }
    Vec2 CellSizeForIndex(OptimizeScrollView&, int) override { return {100, 100}; }
};

struct TableSource : Lists::IUITableViewDataSource, Lists::IUIGridViewDataSource, Lists::IUITableViewMargin {
    using Table = Lists::TableView;
    int NumberOfCellsInTableView(Table&) override { return count; }
    float ScalarForCellInTableView(Table&, int) override { return 100; }
    Lists::TableViewCell* CellAtIndexInTableView(Table& table, int) override {
        return table.ReuseOrCreateCell(*pattern, lifeCycle);
    }
    int NumberOfCellsAtRowOrColumnInGrid(Table&) override { return perRow; }
    Lists::GridViewAlignment AlignmentOfCellsAtRowOrColumnInGrid(Table&) override { return alignment; }
    float ScalarForUpperMarginInTableView(Table&, int) override { return 10; }
    float ScalarForLowerMarginInTableView(Table&, int) override { return -5; }
    int count = 7, perRow = 3;
    Lists::GridViewAlignment alignment{};
    Lists::TableViewCellLifeCycle lifeCycle{};
    Lists::TableViewCell* pattern = nullptr;
};

}
