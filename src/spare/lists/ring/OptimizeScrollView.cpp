/*
 * Lays cells out from the start of the content, then keeps a run of them over the viewport as the
 * content moves. ReloadData sizes the content and builds the run; OnLate compares the run's two
 * ends with the viewport and adds or hides cells there. The nodes at the ends and the data
 * source's two indices must move together, since a fetch detects the end of the list by comparing
 * them. Binding is separate from placing: a recycled cell gets its data only when it is near the
 * viewport.
 */
#include "spare/lists/ring/OptimizeScrollView.h"

#include "platform/core/Log.h"

namespace Game {

namespace {

// The pivot sits in the middle of the left or top edge, so a cell's position is where it starts.
// The length and viewport sums below depend on this.
ScrollCellTransformInfo CellInfoFor(Axis axis) {
    Vec2 start = axis == Axis::X ? Vec2{0, 0.5f} : Vec2{0.5f, 1};
    return {start, start, start};
}

}

void OptimizeScrollView::OnCreate() {
    scrollView = GetNode().Get<ScrollView>();
    if (!scrollView) return Log::Error("scrollView is Null !!!");
    ScrollView::Settings& settings = scrollView->settings;
    // Exactly one axis must be on, because ScrollAxis looks at `horizontal` alone.
    if (settings.horizontal == settings.vertical) {
        settings.horizontal = true;
        settings.vertical = false;
    }
    scrollContent = scrollView->Content();
    if (!scrollContent) return Log::Error("scrollContent is Null !!!");
    viewPortTransform = scrollView->Viewport();
    ScrollCellTransformInfo info = CellInfoFor(ScrollAxis());
    scrollContent->SetPlacement({info.anchorMin, info.anchorMax, info.pivot, {}, scrollContent->Size()});
}

void OptimizeScrollView::OnLate() {
    if (!scrollView || !scrollContent) return;
    // If the adjustment then moves the content, the run follows in the next OnLate.
    UpdateFrontAndBackNode();
    if (isAdjusting) AdjustScrollContent();
}

// Layout.

void OptimizeScrollView::ReloadData(bool resetPos) {
    if (!scrollContent) return;
    if (resetPos) ResetScrollContentPos();
    UpdateContentSize();
    // The layout begins at the content's start whatever the scroll position. If that was kept, the
    // next recycling steps the run to it.
    RefreshCellView();
}

void OptimizeScrollView::ResetScrollContentPos() {
    Vec2 position = scrollContent->AnchoredPosition();
    Along(position, ScrollAxis()) = 0;
    scrollContent->SetAnchoredPosition(position);
}

void OptimizeScrollView::UpdateContentSize() {
    // Starting at minus one gap cancels the gap after the last cell: three cells of 100 with a gap
    // of 10 give 320. An empty list ends below zero when there is a gap, hence the clamp.
    float length = -Gap();
    for (int i = 0, count = dataSource->NumberOfCellsInTableView(); i < count; ++i)
        length += Along(dataSource->CellSizeForIndex(*this, i), ScrollAxis()) + Gap();
    Vec2 size = viewPortTransform->Size();
    Along(size, ScrollAxis()) = std::max(length, 0.f);
    scrollContent->SetSize(size);
}

ScrollCell* OptimizeScrollView::CreateScrollCell() {
    if (!scrollView) return nullptr;
    ScrollCellTransformInfo info = CellInfoFor(ScrollAxis());
    return dataSource->CreateCellAtInfo(&info);
}

ScrollCell* OptimizeScrollView::CreateCell(int index) {
    ScrollCell* cell = CreateScrollCell();
    if (!cell) return nullptr;
    cell->GetNode().SetParent(scrollContent.Get());
    cell->UpdateContentSize(dataSource->CellSizeForIndex(*this, index));
    cell->Idx = index;
    return cell;
}

void OptimizeScrollView::LayOutFrom(int first, int step) {
    dataSource->currentFrontIndex = dataSource->currentBackIndex = first;
    backNode = nullptr;
    int placed = 0, count = dataSource->NumberOfCellsInTableView();
    // One cell may start exactly at the viewport's end. With a viewport of 250, cells of 100 and a
    // gap of 10, cells go to 0, 110 and 220, and 330 stops the loop.
    for (float offset = 0; placed < count && offset <= ViewPortLength(); ++placed) {
        // The source steps its own index, which must agree with `first + placed * step`, from
        // which the size is taken.
        if (placed > 0) dataSource->FetchNextBackIndex(*this);
        backNode = circleList[placed];
        if (!backNode) backNode = circleList.Add(CreateCell(dataSource->currentBackIndex));
        ScrollCell& cell = *backNode->Value;
        cell.GetNode().SetActive(true);
        cell.UpdateContentSize(dataSource->CellSizeForIndex(*this, first + placed * step));
        dataSource->UpdateItemAtIndex(cell, dataSource->currentBackIndex);
        cell.isFilled = true;
        cell.GetNode().SetLocalPosition(Forward() * offset);
        offset += LengthOf(cell) + Gap();
    }
    // An empty list leaves both ends null, which turns recycling off. Cells left over from an
    // earlier layout become hidden spares.
    frontNode = backNode ? circleList.headNode() : nullptr;
    for (; placed < circleList.Count(); ++placed) circleList[placed]->Value->GetNode().SetActive(false);
}

// Recycling.

float OptimizeScrollView::InViewPort(Vec2 position) const {
    // The last factor makes the distance grow forwards on both axes. Vertically, a cell at -300 in
    // content moved to 200 is at 100.
    return Along(position + scrollContent->AnchoredPosition(), ScrollAxis()) * Along(Forward(), ScrollAxis());
}

bool OptimizeScrollView::IsInViewPort(Vec2 position, const ScrollCell& cell) const {
    float at = InViewPort(position), length = LengthOf(cell);
    // Reaches half a cell and a gap beyond true visibility on both sides. For a length of 100, a
    // gap of 10 and a viewport of 300, the start must lie between -160 and 360.
    return -(1.5f * length + Gap()) < at && at < 0.5f * length + ViewPortLength() + Gap();
}

void OptimizeScrollView::UpdateFrontAndBackFetchState() {
    const ScrollCell &front = *frontNode->Value, &back = *backNode->Value;
    float frontAt = InViewPort(PositionOf(front)), backAt = InViewPort(PositionOf(back));
    // A cell is dropped only once it and its gap are past the edge. The next front then starts
    // before 0, so isFrontPrevFetch does not bring the dropped one straight back; the back end
    // works likewise.
    isFrontNextFetch = frontAt + LengthOf(front) + Gap() < 0;
    isFrontPrevFetch = frontAt > 0;
    isBackNextFetch = backAt + LengthOf(back) < ViewPortLength();
    isBackPrevFetch = backAt - Gap() > ViewPortLength();
}

void OptimizeScrollView::UpdateFrontAndBackNode() {
    // The run may shrink to one cell that is longer than the viewport, and must grow again from there.
    if (!frontNode || circleList.Count() < 2) return;
    // Cells without a length would never fill the viewport.
    if (LengthOf(*frontNode->Value) + LengthOf(*backNode->Value) + Gap() <= 0) return;
    Recycle();
    // A cell that was added out of view stays in the run if the list ended there.
    ForEachShown([&](CellNode& node) { FillIfInView(*node.Value); });
}

void OptimizeScrollView::Recycle() {
    UpdateFrontAndBackFetchState();
    if (isFrontNextFetch || isBackNextFetch) {
        for (; isFrontNextFetch || isBackNextFetch; UpdateFrontAndBackFetchState()) {
            // Adding comes before dropping, so a run of one cell has a neighbour before its only
            // cell is hidden. At the end of the list nothing is dropped either.
            if (isBackNextFetch && !BackNodeNextFetch()) return;
            if (isFrontNextFetch) FrontNodeNextFetch();
        }
        return;
    }
    for (; isFrontPrevFetch || isBackPrevFetch; UpdateFrontAndBackFetchState()) {
        if (isFrontPrevFetch && !FrontNodePreviousFetch()) return;
        if (isBackPrevFetch) BackNodePreviousFetch();
    }
}

Vec3 OptimizeScrollView::GetFrontPrevPos() const {
    // Needs the incoming cell's size in frontPrevSizeDelta. With the front at 220, a new length of
    // 100 and a gap of 10, the result is 110.
    return PositionOf(*frontNode->Value) - Forward() * (Gap() + Along(frontPrevSizeDelta, ScrollAxis()));
}

Vec3 OptimizeScrollView::GetBackNextPos() const {
    return PositionOf(*backNode->Value) + Forward() * (Gap() + LengthOf(*backNode->Value));
}

bool OptimizeScrollView::FrontNodePreviousFetch() {
    int index = dataSource->FetchPrevFrontIndex(*this);
    // An unchanged index means that the step was clamped at the list's end, or that an endless
    // list has a single item.
    if (frontNode->Value->Idx == index) return false;
    frontPrevSizeDelta = dataSource->CellSizeForIndex(*this, index);
    // Must be taken while frontNode is still the old front.
    Vec3 position = GetFrontPrevPos();
    // Spares lie in the ring between the back and the front. If the node before the front is the
    // back, there are none, and a new cell is inserted there.
    bool hasSpare = frontNode->Previous && frontNode->Previous != backNode;
    frontNode = hasSpare ? frontNode->Previous : circleList.InsertNext(backNode, CreateCell(index));
    PlaceEnd(frontNode, index, position, frontPrevSizeDelta);
    return true;
}

bool OptimizeScrollView::BackNodeNextFetch() {
    int index = dataSource->FetchNextBackIndex(*this);
    if (backNode->Value->Idx == index) return false;
    Vec3 position = GetBackNextPos();
    bool hasSpare = backNode->Next && backNode->Next != frontNode;
    backNode = hasSpare ? backNode->Next : circleList.InsertPrevious(frontNode, CreateCell(index));
    PlaceEnd(backNode, index, position, dataSource->CellSizeForIndex(*this, index));
    return true;
}

void OptimizeScrollView::PlaceEnd(CellNode*& end, int index, Vec3 position, Vec2 size) {
    ScrollCell& cell = *end->Value;
    cell.Idx = index;
    // Marks the cell for binding again, since it may still show its former item.
    cell.isFilled = false;
    cell.UpdateContentSize(size);
    cell.GetNode().SetLocalPosition(position);
    cell.GetNode().SetActive(true);
    constexpr bool OnlyCurrent = false;
    ProcessNode(end, OnlyCurrent);
    // Read through `end` again, because ProcessNode gets it by reference and may replace the node.
    FillIfInView(*end->Value);
}

void OptimizeScrollView::FillIfInView(ScrollCell& cell) {
    // Binds once per placement. Cells that a long jump merely passes over are recycled without
    // being bound.
    if (cell.isFilled || !IsInViewPort(PositionOf(cell), cell)) return;
    cell.isFilled = true;
    dataSource->UpdateItemAtIndex(cell, cell.Idx);
}

void OptimizeScrollView::FrontNodeNextFetch() {
    if (dataSource->FetchNextFrontIndex(*this) == frontNode->Value->Idx) return;
    // The node stays in the ring as a spare for either end to reuse.
    frontNode->Value->GetNode().SetActive(false);
    frontNode = frontNode->Next;
    constexpr bool OnlyCurrent = true;
    ProcessNode(frontNode, OnlyCurrent);
}

void OptimizeScrollView::BackNodePreviousFetch() {
    // The fetch moves the source's back index, so it must run exactly once for each node given up
    // here.
    if (dataSource->FetchPrevBackIndex(*this) == backNode->Value->Idx) return;
    backNode->Value->GetNode().SetActive(false);
    backNode = backNode->Previous;
    constexpr bool OnlyCurrent = true;
    ProcessNode(backNode, OnlyCurrent);
}

}
