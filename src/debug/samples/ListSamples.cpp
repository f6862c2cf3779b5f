// `option open Samples/Lists` shows every kind of list at work.
#include <memory>
#include <numeric>
#include <string>
#include <vector>

#include "framework/Feature.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "spare/lists/ReuseItemBase.h"
#include "spare/lists/UIList.h"
#include "spare/lists/ring/CircleListDataSource.h"
#include "spare/lists/ring/CircleListView.h"
#include "spare/lists/ring/ListViewDataSource.h"
#include "spare/lists/tables/ScrollViewTable.h"
#include "spare/lists/tables/TableView.h"
#include "ui/lists/PageScrollView.h"
#include "ui/lists/UIPageable.h"
#include "ui/lists/UIReuseable.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

constexpr int SampleRows = 10000;

void NumberCell(Node& cell, int number) {
    cell.Child<Text>("Text").SetText(Utils::FormatNumber(number));
}

struct SampleGridItem : UIListItem<int> {
    void InitUI(Node&) override {}
    void OnDispose() override {}
    void OnSelected(bool selected) override { SetScale(selected ? 0.8f : 1); }
    void OnBindData(const int& number) override { NumberCell(*go, number); }
};

struct SampleReuseItem : ReuseItemBase {
    void Reload(ReuseScrollView& list, int entry) override {
        ReuseItemBase::Reload(list, entry);
        GetNode().SetSize({170, 72});
        NumberCell(GetNode(), entry);
    }
};

template <class Base>
struct SampleRingSource : Base {
    SampleRingSource(Node& pattern, Vec2 size) : pattern(&pattern), size(size) {}
    int NumberOfCellsInTableView() override { return 12; }
    Vec2 CellSizeForIndex(OptimizeScrollView&, int) override { return size; }
    void UpdateItemAtIndex(ScrollCell& cell, int index) override {
        Base::UpdateItemAtIndex(cell, index);
        Node* face = cell.GetNode().Child(0);
        if (!face) face = Node::Copy(*pattern, &cell.GetNode());
        face->SetSize(size);
        face->SetActive(true);
        cell.SetScaleTransform(face);
        NumberCell(*face, index);
    }
    Ref<Node> pattern;
    Vec2 size;
};

class ListsSample : public Window<>, Lists::IUITableViewDataSource {
public:
    void OnFrame() override {
        if (grid) grid->Update();
    }

private:
    void OnOpen() override {
        if (grid) return;
        for (Node* list : Child("Root").Children())
            if (Node* preview = list->Find("Preview")) preview->Destroy();
        Node& cell = Child("Root/Cell");
        cell.Attach<Lists::TableViewCell>();
        cell.Attach<SampleReuseItem>();
        FillGrid();
        FillTables(cell);
        FillRings(cell);
        auto* reuse = Child("Root/Reuse").Attach<ReuseScrollView>();
        reuse->itemSize = 76;
        reuse->Setup(SampleRows, &cell);
        Child("Root/Pager").Attach<PageScrollView>()->IsAutoScroll = true;
        Child("Root/Pageable").Attach<UIPageable>()->Init(Child<ScrollView>("Root/Pageable"), 4, 2);
        Start(this, FillPlaces());
    }

    void FillGrid() {
        auto numbers = std::make_shared<std::vector<int>>(SampleRows);
        std::iota(numbers->begin(), numbers->end(), 0);
        grid =
            std::make_shared<UIList<SampleGridItem, int>>(Child("Root/Grid"), "Content/Cell", UIListLayout::Grid, this);
        grid->SetDatas(numbers);
        grid->Select(2);
    }

    void FillTables(Node& cell) {
        auto* table = Child("Root/Table/Content").Attach<ScrollViewTable>();
        table->m_Item = &cell;
        table->m_Axis = ScrollViewTable::Axis::Vertical;
        table->m_Unit = 2;
        table->m_Align = 0.5f;
        table->m_Spacing = {4, 4};
        table->scrollbar = Child("Root/Bar").Attach<Scrollbar>();
        table->onRender = [](int index, Node& shown, const std::any&) {
            shown.SetSize({80, index % 3 ? 72.f : 100.f});
            NumberCell(shown, index);
        };
        table->SetData(SampleRows);

        auto* tableView = Child("Root/TableView").Attach<Lists::TableView>();
        tableView->dataSource = this;
        tableView->ReloadData(SampleRows / 2);
    }
    int NumberOfCellsInTableView(Lists::TableView&) override { return SampleRows; }
    float ScalarForCellInTableView(Lists::TableView&, int row) override { return row % 2 ? 72 : 100; }
    Lists::TableViewCell* CellAtIndexInTableView(Lists::TableView& table, int index) override {
        auto* cell = table.ReuseOrCreateCell(Child<Lists::TableViewCell>("Root/Cell"));
        NumberCell(cell->GetNode(), index);
        return cell;
    }

    void FillRings(Node& cell) {
        auto* list = Child("Root/BottomUp").Attach<Lists::ListView>();
        auto source = std::make_shared<SampleRingSource<Lists::ListViewDataSource>>(cell, Vec2{170, 72});
        source->IsNeedCircle = false;
        list->spacing = 4;
        list->SetDataSource(source);
        list->SetVerticalFill(Lists::ListView::VerticalFillOrder::BOTTOM_UP, /*isResetPos=*/true);

        auto* carousel = Child("Root/Carousel").Attach<CircleListView>();
        carousel->centerSelectTransform = &Child("Root/Carousel/Marker");
        carousel->spacing = 4;
        carousel->SetDataSource(std::make_shared<SampleRingSource<CircleListDataSource>>(cell, Vec2{120, 120}));
        carousel->ReloadData(/*resetPos=*/true);
        carousel->ScrollToIndex(11);
    }

    Routine FillPlaces() {
        co_await Seconds(0.5);  // the area is in world units, so the window must have finished opening
        Node& window = Child("Root/Places");
        Rect area = window.LocalRect();
        area.y -= 70;
        area.height += 140;
        for (int number = 0; auto* place : window.GetInChildren<UIReuseable>())
            place->Init(Child("Root/Cell"), window.WorldAffine().Bounds(area),
                        Unowned([shown = number++](Node& child) { NumberCell(child, shown); }));
    }

    std::shared_ptr<UIList<SampleGridItem, int>> grid;
};

}

void AddListSamples(Feature& feature) {
    feature.Window<ListsSample>("Samples/Lists");
}

}
