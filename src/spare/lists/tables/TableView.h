#pragma once
#include <deque>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "platform/core/Format.h"
#include "platform/scene/Layout.h"
#include "platform/widgets/Recycler.h"
#include "platform/widgets/ScrollView.h"
#include "spare/lists/tables/TableViewCell.h"
#include "spare/lists/tables/TableViewInterfaces.h"

namespace Game::Lists {

enum class TableViewDirection { TopToBottom, RightToLeft };

// A table or grid on the scroll view of its node, with rows of any depth and cells of several classes. It computes all
// positions once per reload and keeps cells only for the visible range. Misuse throws. The sources and listeners must
// outlive it; they are usually the window that holds it. The content grows around its pivot, so put that on the start
// edge.
class TableView : public Component {
public:
    static constexpr float DEFAULT_REACHABLE_EDGE_TOLERANCE = 0.1f;

    IUITableViewDataSource* dataSource = nullptr;
    IUITableViewMargin* marginDataSource = nullptr;
    IUITableViewDelegate* delegate = nullptr;
    IUITableViewReachable* reachable = nullptr;
    int tag = 0;  // for the owner's use

    ScrollView* scrollView() const { return scroll.Get(); }
    TableViewDirection Direction() const { return direction; }
    void SetDirection(TableViewDirection value);
    bool IgnoresCellLifeCycle() const { return ignoreCellLifeCycle; }
    void SetIgnoreCellLifeCycle(bool on);  // on: every cell counts as visible

    // Data. Appending and prepending leave the cells on screen where they are.
    void ReloadData(std::optional<int> startIndex = {});
    void RearrangeData();
    void AppendData();
    void PrependData();
    void UnloadData();

    // Cells.
    template <class T>
    T* ReuseOrCreateCell(const T& pattern, TableViewCellLifeCycle lifeCycle = {}, bool isAutoResize = true) {
        return dynamic_cast<T*>(TakeCell(pattern, lifeCycle, isAutoResize));
    }
    template <class T>
    T* GetLoadedCell(int index) const {
        TableViewCell* cell = LoadedCell(index);
        if (cell && !dynamic_cast<T*>(cell))
            throw std::invalid_argument(Format("Cell at index:{0} is not type of {1}", index, TypeOf<T>().name));
        return static_cast<T*>(cell);
    }
    std::vector<TableViewCell*> GetAllLoadedCells() const;
    void RefreshAllLoadedCells();
    void DestroyCachedReusableCells();

    // Scrolling. A time of 0 jumps and does not call back; a scroll that another one replaces calls back at once.
    void ScrollToCellAtIndex(int index, bool withUpperMargin = false);
    void ScrollToCellAtIndex(int index, float time, Callback<> onScrollingFinished = {});
    void ScrollToCellAtIndex(int index, float time, bool withUpperMargin, Callback<> onScrollingFinished);
    Vec2 GetNormalizedPositionOfCellAtIndex(int index, bool withUpperMargin) const;

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    struct TableViewCellHolder {
        float scalar = 0, upperMargin = 0, lowerMargin = 0, position = 0;
    };
    struct Range {
        int from, to;
    };
    struct AutoScroll {
        Vec2 origin, target;
        double start, time;
        Callback<> onFinished;
    };
    struct EndStates {
        bool start = false, end = false;
    };
    enum class Rearrange { NewCells, AllCells };

    int Count() const { return static_cast<int>(holders.size()); }
    Axis ScrollAxis() const;
    float ScrollLength() const;
    void Validate() const;
    int AskCount();
    Vec2 ResizeContent(int count);  // returns the change of size
    Range VisibleRange(Vec2 position) const;
    void ReloadCells(Rearrange rearrange);
    void RearrangeCell(int index);
    void UnloadCell(int index);
    TableViewCell* TakeCell(const TableViewCell& pattern, TableViewCellLifeCycle lifeCycle, bool isAutoResize);
    TableViewCell* LoadedCell(int index) const;
    void CheckScrollIndex(int index) const;
    EndStates CalculateReachableStatus(Vec2 position);
    void OnScrolled(Vec2 position);

    Ref<ScrollView> scroll;
    Ref<Node> content, cellsPool;
    TableViewDirection direction = TableViewDirection::TopToBottom;
    GridViewAlignment alignment = GridViewAlignment::RightOrTop;
    int cellsPerRow = 1;
    bool ignoreCellLifeCycle = false;
    std::vector<TableViewCellHolder> holders;
    Recycler<Ref<TableViewCell>> loaded;
    std::map<std::string, std::deque<Ref<TableViewCell>>> reusableCellQueues;
    std::optional<AutoScroll> autoScroll;
    std::optional<Vec2> positionWhenReloaded;
    EndStates reached;
};

}
