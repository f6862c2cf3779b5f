// A frame of scrolling must cost the same with 100 rows and with 10,000.
#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

#include "platform/App.h"
#include "platform/core/Clock.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/widgets/ListView.h"
#include "spare/lists/ReuseScrollView.h"
#include "spare/lists/UIList.h"
#include "spare/lists/ring/OptimizeScrollView.h"
#include "spare/lists/tables/ScrollViewTable.h"
#include "spare/lists/tables/TableView.h"

namespace Game {

namespace {

int NodesBelow(const Node& node) {
    int count = node.ChildCount();
    for (const Node* child : node.Children()) count += NodesBelow(*child);
    return count;
}

// A viewport that shows ten rows.
template <class View = ScrollView>
struct ListStage {
    explicit ListStage(benchmark::State& state) : state(state), rows(static_cast<int>(state.range(0))) {
        App::Begin();
        Clock::UseManual(0);
        window = Node::Create("Window", &Node::Root());
        window->SetSize({300, 1000});
        content = Node::Create("Content", window);
        content->SetPlacement({{0, 1}, {0, 1}, {0, 1}, {}, {300, 1000}});
        row = Node::Create("Row", content);
        row->SetActive(false);
        scroll = window->Attach<View>();
        scroll->SetContent(content);
        scroll->settings.horizontal = false;
    }
    // Scrolls down and up by 40 units a frame.
    void Measure(UIListBase* stepped = nullptr) {
        int frame = 0;
        App::Frame(0.016);
        for (auto _ : state) {
            scroll->SetContentPosition(scroll->ContentPosition() + Vec2{0, frame++ / 200 % 2 ? -40.f : 40.f});
            if (stepped) stepped->Update();
            App::Frame(0.016);
        }
        state.counters["nodes"] = NodesBelow(*content);
        window->DestroyNow();
    }

    benchmark::State& state;
    int rows;
    Node *window, *content, *row;
    View* scroll;
};

void ScrollListView(benchmark::State& state) {
    ListStage<Platform::ListView> stage(state);
    stage.scroll->SetCount(stage.rows);
    stage.Measure();
}

void ScrollListOfSlots(benchmark::State& state) {
    struct Item : UIListItem<int> {
        void InitUI(Node&) override {}
        void OnDispose() override {}
        void OnSelected(bool) override {}
        void OnBindData(const int&) override {}
    };
    ListStage stage(state);
    stage.content->Attach<VerticalLayout>();
    UIList<Item, int> list(*stage.window, "Content/Row", UIListLayout::Vertical, nullptr);
    list.SetDatas(std::make_shared<std::vector<int>>(stage.rows));
    stage.Measure(&list);
}

void ScrollListOfFixedViews(benchmark::State& state) {
    ListStage stage(state);
    auto* list = stage.window->Attach<ReuseScrollView>();
    list->itemSize = 100;
    list->itemGenerate = 12;
    list->Setup(stage.rows, stage.row);
    stage.Measure();
}

void ScrollListRing(benchmark::State& state) {
    struct Source : ScrollDataSource {
        int rows = 0;
        int NumberOfCellsInTableView() override { return rows; }
        Vec2 CellSizeForIndex(OptimizeScrollView&, int) override { return {100, 100}; }
    };
    ListStage stage(state);
    auto source = std::make_shared<Source>();
    source->rows = stage.rows;
    auto* list = stage.window->Attach<OptimizeScrollView>();
    list->SetDataSource(source);
    list->ReloadData(/*resetPos=*/true);
    stage.Measure();
}

void ScrollListTable(benchmark::State& state) {
    ListStage stage(state);
    auto* table = stage.content->Attach<ScrollViewTable>();
    table->m_Item = stage.row;
    table->m_Axis = ScrollViewTable::Axis::Vertical;
    table->SetData(stage.rows);
    stage.Measure();
}

void ScrollListTableView(benchmark::State& state) {
    struct Source : Lists::IUITableViewDataSource {
        int rows = 0;
        Lists::TableViewCell* pattern = nullptr;
        int NumberOfCellsInTableView(Lists::TableView&) override { return rows; }
        float ScalarForCellInTableView(Lists::TableView&, int) override { return 100; }
        Lists::TableViewCell* CellAtIndexInTableView(Lists::TableView& table, int) override {
            return table.ReuseOrCreateCell(*pattern);
        }
    } source;
    ListStage stage(state);
    source.rows = stage.rows;
    source.pattern = stage.row->Attach<Lists::TableViewCell>();
    auto* table = stage.window->Attach<Lists::TableView>();
    table->dataSource = &source;
    table->ReloadData();
    stage.Measure();
}

}

BENCHMARK(ScrollListView)->Arg(100)->Arg(10000);
BENCHMARK(ScrollListOfSlots)->Arg(100)->Arg(10000);
BENCHMARK(ScrollListOfFixedViews)->Arg(100)->Arg(10000);
BENCHMARK(ScrollListRing)->Arg(100)->Arg(10000);
BENCHMARK(ScrollListTable)->Arg(100)->Arg(10000);
BENCHMARK(ScrollListTableView)->Arg(100)->Arg(10000);

}
