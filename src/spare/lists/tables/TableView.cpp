/*
 * Lays out cells from a data source in a scroll view, loading them as they come into view and,
 * unless their settings keep them, unloading them as they leave. ResizeContent asks for the sizes
 * and fills `holders`, from which the visible range, cell places and scroll targets are worked
 * out. ReloadCells then matches `loaded` with the visible range, on reloads as well as on scrolls.
 * Recycled cells wait in queues by type until TakeCell hands them out again. The data source must
 * be set before data is loaded.
 */
#include "spare/lists/tables/TableView.h"

#include <utility>

#include "platform/core/Clock.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"

namespace Game::Lists {

void TableView::OnCreate() {
    scroll = GetNode().Get<ScrollView>();
    content = scroll->Content();
    cellsPool = Node::Create("ReusableCells", &GetNode());
    Validate();
    scroll->moved.Add({this, &TableView::OnScrolled});
}

void TableView::OnDestroy() {
    if (scroll) scroll->moved.Remove({this, &TableView::OnScrolled});
}

// ResizeContent sets the content's size itself, so a FitContent active on either axis would
// compete with it.
void TableView::Validate() const {
    if (auto* fit = content->Get<FitContent>(); fit && (fit->Fits(Axis::X) || fit->Fits(Axis::Y)))
        throw std::logic_error("The content of a table must not size itself.");
}

void TableView::SetDirection(TableViewDirection value) {
    if (std::exchange(direction, value) == value) return;
    Validate();
    ReloadData();
}

void TableView::SetIgnoreCellLifeCycle(bool on) {
    if (std::exchange(ignoreCellLifeCycle, on) != on) ReloadData();
}

// Data.

int TableView::AskCount() {
    if (!dataSource) throw std::logic_error("DataSource can not be null!");
    return std::max(dataSource->NumberOfCellsInTableView(*this), 0);
}

void TableView::ReloadData(std::optional<int> startIndex) {
    int count = AskCount();
    if (startIndex && *startIndex < 0) throw std::out_of_range("Start index must be more than zero.");
    if (auto* grid = dynamic_cast<IUIGridViewDataSource*>(dataSource)) {
        int perRow = grid->NumberOfCellsAtRowOrColumnInGrid(*this);
        if (perRow < 1) throw std::logic_error("Number of cells at row or column can not be less than 1!");
        cellsPerRow = perRow;
        alignment = grid->AlignmentOfCellsAtRowOrColumnInGrid(*this);
    }
    // Cells go while `holders` still has the old count, so a delegate told of a disappearance can
    // still look the cell up with LoadedCell.
    loaded.ForEach([&](int index) { UnloadCell(index); });
    if (startIndex && *startIndex >= count) throw std::out_of_range("Start index must be less than quantity of cell.");
    ResizeContent(count);
    if (count == 0) return;
    if (startIndex) {
        ScrollToCellAtIndex(*startIndex);
    } else {
        // OnFrame compares this with the current position and loads cells once more if the two
        // differ.
        positionWhenReloaded = scroll->Position();
        ReloadCells(Rearrange::NewCells);
    }
    // Stored without notifying, so OnScrolled reports only changes from this state.
    reached = CalculateReachableStatus(scroll->Position());
}

void TableView::RearrangeData() {
    if (AskCount() != Count()) throw std::logic_error("Rearrange can not be called if count is changed");
    ResizeContent(Count());
    ReloadCells(Rearrange::AllCells);
}

void TableView::AppendData() {
    int count = AskCount();
    if (count < Count()) throw std::logic_error("AppendData() can not be called if number of cells is decreased");
    Vec2 grown = ResizeContent(count), pivot = content->Pivot();
    // Holds the top or right edge, where row 0 lies, while the content grows around its pivot.
    // With pivot 0.5 and 200 more height the top would rise by 100; 200 * (0.5 - 1) = -100 takes
    // that back.
    scroll->Rebase({grown.x * (pivot.x - 1), grown.y * (pivot.y - 1)});
    ReloadCells(Rearrange::AllCells);
}

void TableView::PrependData() {
    int count = AskCount();
    if (count < Count()) throw std::logic_error("PrependData() can not be called if number of cells is decreased.");
    // Must run before ResizeContent, while Count() is still the old count: from 10 to 13 cells,
    // index 2 becomes 5. The Rebase below holds the bottom or left edge, where the last row lies.
    for (auto& entry : loaded.live) entry.index += count - Count();
    Vec2 grown = ResizeContent(count), pivot = content->Pivot();
    scroll->Rebase({grown.x * pivot.x, grown.y * pivot.y});
    ReloadCells(Rearrange::AllCells);
}

void TableView::UnloadData() {
    if (!dataSource) throw std::logic_error("DataSource can not be null!");
    loaded.ForEach([&](int index) { UnloadCell(index); });
    ResizeContent(0);
}

// Layout.

Axis TableView::ScrollAxis() const {
    if (direction > TableViewDirection::RightToLeft) throw std::out_of_range("direction");
    return direction == TableViewDirection::TopToBottom ? Axis::Y : Axis::X;
}

float TableView::ScrollLength() const {
    return Along(content->Size() - scroll->Viewport()->Size(), ScrollAxis());
}

// Rebuilds `holders` with one entry per cell, equal within a row, asking for sizes once per row
// and by row number. With 7 cells in rows of 3 the vector grows to 3, 6 and 7. Returns the growth
// of the content.
Vec2 TableView::ResizeContent(int count) {
    holders.clear();
    float total = 0;
    for (int row = 0; Count() < count; ++row) {
        TableViewCellHolder holder;
        if (marginDataSource) {
            holder.upperMargin = std::max(marginDataSource->ScalarForUpperMarginInTableView(*this, row), 0.f);
            holder.lowerMargin = std::max(marginDataSource->ScalarForLowerMarginInTableView(*this, row), 0.f);
        }
        holder.scalar = std::max(dataSource->ScalarForCellInTableView(*this, row), 0.f);
        // The position excludes the upper margin: two rows of 50 with margins of 10 and 5 start at
        // 10 and 75 and total 130.
        holder.position = total + holder.upperMargin;
        total = holder.position + holder.scalar + holder.lowerMargin;
        holders.resize(static_cast<size_t>(std::min(Count() + cellsPerRow, count)), holder);
    }
    Vec2 before = content->Size(), size = before;
    Along(size, ScrollAxis()) = total;
    content->SetSize(size);
    return size - before;
}

TableView::Range TableView::VisibleRange(Vec2 position) const {
    if (ignoreCellLifeCycle) return {0, Count() - 1};
    auto rowAt = [&](float distance) {
        // Finds the last entry that starts at or before the distance. With 3 cells per row and
        // rows at 0, 50 and 100, distance 60 gives entry 5 and so row 1. A distance before the
        // first entry gives row 0.
        auto after = std::ranges::upper_bound(holders, distance, {}, &TableViewCellHolder::position);
        return std::max(static_cast<int>(after - holders.begin()) - 1, 0) / cellsPerRow;
    };
    // The scroll position is 1 at the start of the data and 0 at its end, hence the reversal.
    float start = ScrollLength() * (1 - Along(position, ScrollAxis()));
    float end = start + Along(scroll->Viewport()->Size(), ScrollAxis());
    // Covers whole rows, cut off at the last cell. An empty table gives 0 to -1, which holds no
    // cell.
    return {rowAt(start) * cellsPerRow, std::min((rowAt(end) + 1) * cellsPerRow, Count()) - 1};
}

void TableView::RearrangeCell(int index) {
    auto slot = static_cast<float>(index % cellsPerRow);
    // Only cells of a last row that is not full are moved. With 8 cells in rows of 3, `filled` is
    // 2, and cells 6 and 7 move by half a slot when centred. If `filled` is 0, no index qualifies.
    if (int filled = Count() % cellsPerRow; index >= Count() - filled) {
        if (alignment > GridViewAlignment::Center) throw std::out_of_range("alignment");
        auto empty = static_cast<float>(cellsPerRow - filled);
        if (alignment != GridViewAlignment::LeftOrBottom)
            slot += alignment == GridViewAlignment::Center ? empty / 2 : empty;
    }
    const TableViewCellHolder& holder = holders[static_cast<size_t>(index)];
    Vec2 whole = content->Size(), breadth = whole / static_cast<float>(cellsPerRow);
    // The rectangle is measured from the content's lower left corner.
    Rect place = ScrollAxis() == Axis::Y
                     ? Rect{breadth.x * slot, whole.y - holder.position - holder.scalar, breadth.x, holder.scalar}
                     : Rect{whole.x - holder.position - holder.scalar, whole.y - breadth.y * (slot + 1), holder.scalar,
                            breadth.y};
    TableViewCell& cell = *loaded.Find(index);
    Node& view = cell.GetNode();
    if (cell.isAutoResize) view.SetSize(place.Size());
    Rect origin = content->LocalRect();
    // The pivot's share of the size is added because the local position is that of the pivot, not
    // of the corner.
    view.SetLocalPosition(
        {origin.x + place.x + view.Pivot().x * place.width, origin.y + place.y + view.Pivot().y * place.height, 1});
}

// Cells.

void TableView::ReloadCells(Rearrange rearrange) {
    Range range = VisibleRange(scroll->Position());
    // Unloading comes first, so the data source can get these cells back through TakeCell in the
    // same pass. RecycleWhenReloaded cells stay loaded outside the range and only get a new place.
    loaded.ForEachOutside(range.from, range.to, [&](int index) {
        if (loaded.Find(index)->lifeCycle == TableViewCellLifeCycle::RecycleWhenReloaded)
            RearrangeCell(index);
        else
            UnloadCell(index);
    });
    // Count() is read on each turn, so the loop also stops if a callback shrinks the table.
    for (int index = range.from; index <= std::min(range.to, Count() - 1); ++index) {
        if (loaded.Find(index)) {
            if (rearrange == Rearrange::AllCells) RearrangeCell(index);
            continue;
        }
        Ref<TableViewCell> cell = dataSource->CellAtIndexInTableView(*this, index);
        Node& view = cell->GetNode();
        // RearrangeCell looks the cell up in `loaded`, so it must be entered first. It is
        // activated only once it is in place.
        loaded.Put(index, cell);
        view.SetParent(content.Get());
        view.SetLocalScale(1);
        view.SetLocalAngles({});
        RearrangeCell(index);
        view.SetActive(true);
        if (delegate) delegate->CellAtIndexInTableViewWillAppear(*this, index);
    }
}

// The delegate is told while the cell is still in `loaded`. A recycled cell needs a queue under
// its identifier; TakeCell creates that queue, so a cell with an identifier it never queued for
// ends in the exception.
void TableView::UnloadCell(int index) {
    if (delegate) delegate->CellAtIndexInTableViewDidDisappear(*this, index);
    Ref<TableViewCell> cell = loaded.Remove(index);
    if (!cell) return;
    if (cell->lifeCycle == TableViewCellLifeCycle::DestroyWhenDisappeared) return cell->GetNode().Destroy();
    if (cell->lifeCycle > TableViewCellLifeCycle::DestroyWhenDisappeared) throw std::out_of_range("lifeCycle");
    auto queue = reusableCellQueues.find(cell->reuseIdentifier);
    if (queue == reusableCellQueues.end()) throw std::logic_error("Queue is not existing.");
    queue->second.push_back(cell);
    cell->GetNode().SetActive(false);
    cell->GetNode().SetParent(cellsPool.Get());
}

TableViewCell* TableView::TakeCell(const TableViewCell& pattern, TableViewCellLifeCycle lifeCycle, bool isAutoResize) {
    // The cell that has waited longest goes first. If its reference has become null, it is dropped
    // and a copy is made instead, which stays under the pool node until ReloadCells moves it.
    if (lifeCycle != TableViewCellLifeCycle::DestroyWhenDisappeared)
        if (auto& queue = reusableCellQueues[pattern.TypeName()]; !queue.empty()) {
            TableViewCell* oldest = queue.front().Get();
            queue.pop_front();
            if (oldest) return oldest;
        }
    Node* view = Node::Copy(pattern.GetNode(), cellsPool.Get());
    view->EnsureCreated();
    auto* cell = view->Get<TableViewCell>();
    cell->reuseIdentifier = pattern.TypeName();
    cell->isAutoResize = isAutoResize;
    cell->lifeCycle = lifeCycle;
    return cell;
}

TableViewCell* TableView::LoadedCell(int index) const {
    if (index < 0 || index >= Count()) throw std::out_of_range("Index is less than 0 or more than count of cells.");
    return loaded.Find(index).Get();
}

std::vector<TableViewCell*> TableView::GetAllLoadedCells() const {
    std::vector<TableViewCell*> cells;
    for (const auto& entry : loaded.live) cells.push_back(entry.view.Get());
    return cells;
}

void TableView::RefreshAllLoadedCells() {
    if (delegate) loaded.ForEach([&](int index) { delegate->CellAtIndexInTableViewWillAppear(*this, index); });
}

void TableView::DestroyCachedReusableCells() {
    // Empties the queues but keeps their keys, which UnloadCell still needs for cells that are
    // loaded now.
    for (auto& [key, queue] : reusableCellQueues)
        for (const auto& cell : std::exchange(queue, {}))
            if (cell) cell->GetNode().Destroy();
}

// Scrolling.

void TableView::CheckScrollIndex(int index) const {
    if (index < 0 || index >= Count())
        throw std::out_of_range("Index must be less than cells' number and more than zero.");
}

Vec2 TableView::GetNormalizedPositionOfCellAtIndex(int index, bool withUpperMargin) const {
    const TableViewCellHolder& holder = holders.at(static_cast<size_t>(index));
    float distance = holder.position - (withUpperMargin ? holder.upperMargin : 0), length = ScrollLength();
    Vec2 position = scroll->Position();
    // With a scroll length of 1000, a distance of 250 gives 0.75. Distances beyond the length give
    // 0, the end, and a length of 0 gives 1.
    Along(position, ScrollAxis()) = length == 0 ? 1 : std::max(1 - distance / length, 0.f);
    return position;
}

void TableView::ScrollToCellAtIndex(int index, bool withUpperMargin) {
    CheckScrollIndex(index);
    scroll->Stop();
    scroll->SetPosition(GetNormalizedPositionOfCellAtIndex(index, withUpperMargin));
    ReloadCells(Rearrange::NewCells);
}

void TableView::ScrollToCellAtIndex(int index, float time, Callback<> onScrollingFinished) {
    constexpr bool WithUpperMargin = false;
    ScrollToCellAtIndex(index, time, WithUpperMargin, std::move(onScrollingFinished));
}

void TableView::ScrollToCellAtIndex(int index, float time, bool withUpperMargin, Callback<> onScrollingFinished) {
    CheckScrollIndex(index);
    if (time < 0) throw std::invalid_argument("Time must be equal to or more than zero.");
    if (time == 0) return ScrollToCellAtIndex(index, withUpperMargin);
    scroll->Stop();
    AutoScroll next{scroll->Position(), GetNormalizedPositionOfCellAtIndex(index, withUpperMargin), Clock::GameTime(),
                    time, std::move(onScrollingFinished)};
    // The new scroll is stored before the replaced one's callback runs, so a scroll started by
    // that callback is not overwritten.
    if (auto replaced = std::exchange(autoScroll, std::move(next))) replaced->onFinished();
}

void TableView::OnFrame() {
    if (autoScroll) {
        auto progress = static_cast<float>((Clock::GameTime() - autoScroll->start) / autoScroll->time);
        scroll->SetPosition(Lerp(autoScroll->origin, autoScroll->target, progress));
        // The tolerance absorbs rounding. `autoScroll` is emptied before the callback runs, so the
        // callback can start the next scroll.
        if (progress >= 1 - 1e-6f) {
            ReloadCells(Rearrange::NewCells);
            std::exchange(autoScroll, std::nullopt)->onFinished();
        }
    }
    // The scroll view may settle on another position after the content was resized.
    if (positionWhenReloaded && *positionWhenReloaded != scroll->Position()) {
        positionWhenReloaded.reset();
        ReloadCells(Rearrange::NewCells);
    }
}

// With a scroll length of 1000 and a tolerance of 10, the start counts as reached below 10 and the
// end above 990. With nothing to scroll, both are reached at once.
TableView::EndStates TableView::CalculateReachableStatus(Vec2 position) {
    if (!reachable) return {};
    float tolerance = reachable->TableViewReachableEdgeTolerance(*this);
    float scrolled = (1 - Along(position, ScrollAxis())) * ScrollLength();
    return {.start = scrolled < tolerance, .end = ScrollLength() - tolerance < scrolled};
}

void TableView::OnScrolled(Vec2 position) {
    if (holders.empty()) return;
    ReloadCells(Rearrange::NewCells);
    if (!reachable) return;
    // The new state is stored before the callbacks run, and comparing it with the old one makes
    // them fire on a change only, not on each scroll near an end.
    EndStates now = CalculateReachableStatus(position), before = std::exchange(reached, now);
    if (now.start && !before.start) reachable->TableViewReachedTopmostOrRightmost(*this);
    if (!now.start && before.start) reachable->TableViewLeftTopmostOrRightmost(*this);
    if (now.end && !before.end) reachable->TableViewReachedBottommostOrLeftmost(*this);
    if (!now.end && before.end) reachable->TableViewLeftBottommostOrLeftmost(*this);
}

}
