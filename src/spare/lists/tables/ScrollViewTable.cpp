/*
 * Shows a long list or grid in a scroll view with cells only for the rows near the view, and
 * reuses cells of rows that leave it. In a frame after a move, OnLate lets OnScroll limit the
 * overscroll and Render walk from the anchor row both ways, making, placing and releasing rows.
 * Render stores `index`, `basePos`, `beginPos` and `endPos`, from which the next Render, OnScroll
 * and Resize go on. Jumps to an index and scrollbar input end in the same Render. Several methods
 * return early until Refresh has set `viewRect`.
 */
#include "spare/lists/tables/ScrollViewTable.h"

#include <utility>

#include "spare/views/EventTrigger.h"

namespace Game {

namespace {

constexpr float IndexEpsilon = 0.001f;  // keeps a fractional index below the next row
constexpr float ContentViews = 21;
constexpr Vec2 FarAway{100000, 100000};

float DotOf(Vec2 a, Vec2 b) {
    return a.x * b.x + a.y * b.y;
}

Vec2 Scaled(Vec2 a, Vec2 b) {
    return {a.x * b.x, a.y * b.y};
}

bool NearlyEqual(float a, float b) {
    return std::abs(a - b) <= 1e-6f * std::max(std::abs(a), std::abs(b));
}

}

// Life cycle and data.

void ScrollViewTable::OnCreate() {
    GetNode().SetAnchors({0, 1}, {0, 1});
    GetNode().SetPivot({0, 1});
    GetNode().SetAnchoredPosition({});
    scrollView = GetNode().GetInParents<ScrollView>();
    Node& dragged = scrollView->GetNode();
    CommonUtils::AddEventTrigger(dragged, PointerEventKind::BeginDrag, {this, &ScrollViewTable::OnBeginDrag});
    CommonUtils::AddEventTrigger(dragged, PointerEventKind::Drag, {this, &ScrollViewTable::OnDrag});
    CommonUtils::AddEventTrigger(dragged, PointerEventKind::EndDrag, {this, &ScrollViewTable::OnEndDrag});
    Refresh();
}

void ScrollViewTable::OnStart() {
    if (changed) Refresh();
}

void ScrollViewTable::OnDestroy() {
    if (scrollbar) scrollbar->changed.Remove({this, &ScrollViewTable::SetValue});
}

void ScrollViewTable::OnScreenChanged() {
    changed = true;
    Refresh();
    Resize();
}

void ScrollViewTable::SetData(std::vector<std::any> list) {
    // Cells are released before the data is replaced, because ReleaseCell hands `data[item]` to
    // onRelease and must still find the old entry.
    Clear();
    items = std::move(list);
    data.SetData(&items);
    Refresh();
    Clamp();
}

void ScrollViewTable::SetData(int size) {
    Clear();
    items.clear();
    data.SetData(std::max(size, 0));
    Refresh();
    Clamp();
}

// Turns the settings into direction vectors, then renders from scratch. `shift` points the way
// rows follow and `layout` the way cells follow within a row: a vertical table from the left top
// corner has shift (0, -1) and layout (1, 0), a horizontal one the reverse. Without a scroll view,
// only settings and indexes are updated.
void ScrollViewTable::Refresh() {
    float right = m_Corner == Corner::RightTop || m_Corner == Corner::RightBottom ? 1.f : -1.f;
    float top = m_Corner == Corner::LeftTop || m_Corner == Corner::RightTop ? 1.f : -1.f;
    anchor = {right / 2, top / 2};
    shift = {0, -top};
    layout = {-right, 0};
    if (m_Axis == Axis::Horizontal) std::swap(shift, layout);
    focusAnchor = m_Anchor;
    m_Unit = std::max(m_Unit, 1);
    // 10 items in rows of 3 give 3 * (9 / 3) = 9. Without data the result can be -1, so the next
    // line applies the lower bound 0 last; std::clamp does not allow crossed bounds.
    maxIndex = m_Unit * ((data.Count() - 1) / m_Unit);
    index = std::max(std::min(m_Unit * (index / m_Unit), maxIndex), 0);
    fitted = false;
    m_Elastic = std::clamp(m_Elastic, 0.f, 0.5f);
    m_Align = std::clamp(m_Align, 0.f, 1.f);
    if (!scrollView) return;
    if (std::exchange(changed, false)) {
        viewRect = GetNode().Parent();
        GetNode().SetSize(viewRect->Size() * ContentViews);
    }
    Clear();
    Render();
    Stop();
    if (!scrollbar) return;
    scrollbar->changed.Remove({this, &ScrollViewTable::SetValue});
    scrollbar->changed.Add({this, &ScrollViewTable::SetValue});
}

void ScrollViewTable::Stop(bool) {
    if (scrollView) scrollView->Stop();
}

// Released cells are switched off only in a frame without a render, so a cell that is released and
// soon taken again during a scroll stays active throughout.
void ScrollViewTable::OnLate() {
    if (!viewRect) return;
    Vec2 moved = GetNode().AnchoredPosition() - lastMovePos;
    if (std::abs(moved.x) > 1 || std::abs(moved.y) > 1 || renderFlag) {
        OnScroll();
        Render();
        renderFlag = false;
        return;
    }
    for (auto cell = renders.spare.rbegin(); aliveCount > 0 && cell != renders.spare.rend(); ++cell, --aliveCount)
        if (*cell) (*cell)->SetActive(false);
}

// Geometry.

Vec2 ScrollViewTable::StartCorner(Vec2 contentPosition) const {
    return Scaled(viewRect->Size(), anchor + Vec2{0.5f, -0.5f}) - contentPosition;
}

ScrollViewTable::Edges ScrollViewTable::EdgesAt(Vec2 contentPosition) const {
    float start = DotOf(StartCorner(contentPosition), shift);
    return {start, start + focusAnchor * ViewLength(), start + ViewLength()};
}

float ScrollViewTable::ViewLength() const {
    return std::abs(DotOf(viewRect->Size(), shift));
}

float ScrollViewTable::DepthOf(const Node& cell) const {
    return std::abs(DotOf(cell.Size() + m_Spacing, shift));
}

float ScrollViewTable::BreadthOf(const Node& cell) const {
    return std::abs(DotOf(cell.Size() + m_Spacing, layout));
}

// With `maxIndex` 9 and 3 cells per row this is 11.999, even if the last row is not full.
// RenderPass gives `endIndex` the same figure when the view ends past the last row, and Clamp
// relies on that match.
float ScrollViewTable::LastIndex() const {
    return static_cast<float>(maxIndex) + (static_cast<float>(m_Unit) - IndexEpsilon);
}

int ScrollViewTable::RowOf(float target) const {
    return std::max(std::min(m_Unit * (static_cast<int>(target) / m_Unit), maxIndex), 0);
}

// Returns the last of the row's deepest cells, or null if the row is not live.
Node* ScrollViewTable::ReferenceCell(int key) const {
    Node* deepest = nullptr;
    for (int item = key; item < RowEnd(key); ++item)
        if (Node* cell = renders.Find(item).Get(); cell && (!deepest || DepthOf(*cell) >= DepthOf(*deepest)))
            deepest = cell;
    return deepest;
}

// Cells.

Node& ScrollViewTable::TakeCell(int item) {
    Node& cell = *renders.Take(item, [&] {
        Node* made = Node::Copy(*m_Item, &GetNode());
        made->SetPlacement({{0, 1}, {0, 1}, {0.5f, 0.5f}, {}, m_Item->Size()});
        made->SetLocalScale(1);
        made->SetLocalAngles({});
        return made;
    });
    aliveCount = std::max(aliveCount - 1, 0);
    cell.SetActive(true);
    onRender(item, cell, data[item]);
    return cell;
}

// An item without a live cell is skipped, so callers may pass a whole row. The cell is parked far
// outside the view and counted in `aliveCount`, which tells OnLate how many to switch off.
void ScrollViewTable::ReleaseCell(int item) {
    Ref<Node> cell = renders.Release(item);
    if (!cell) return;
    onRelease(item, *cell, data[item]);
    ++aliveCount;
    cell->SetAnchoredPosition(FarAway);
}

void ScrollViewTable::Clear() {
    renders.ForEach([&](int item) { ReleaseCell(item); });
}

// Rendering.

void ScrollViewTable::Render() {
    Vec2 position = GetNode().AnchoredPosition();
    // The side that loses rows goes first, so the other side can reuse its cells.
    int first = DotOf(position - lastMovePos, shift) > 0 ? 1 : -1;
    lastMovePos = position;
    // Both start beyond the opposite end of the data, so the first row found in view replaces
    // them.
    endIndex = -1;
    startIndex = static_cast<float>(maxIndex + 1);
    Edges edges = EdgesAt(position);
    // RenderPass changes `index`, so both passes use this copy. They share `seed`, the start of
    // the anchor row and thus the end of the row before it. If the anchor row is not live, its
    // stored distance from the focus point is used.
    int anchorRow = index;
    float seed = renders.Find(index) ? basePos : edges.focus + baseOffset;
    for (int step : {first, -first}) RenderPass(step > 0 ? anchorRow : anchorRow - m_Unit, seed, step, edges);
    UpdateEnds(edges);
    if (!dragging || moving) Resize();
    UpdateScrollbar();
}

// Walks the rows from the cursor towards higher (step 1) or lower (step -1) indexes.
void ScrollViewTable::RenderPass(int key, float cursor, int step, const Edges& edges) {
    auto sign = static_cast<float>(step), unit = static_cast<float>(m_Unit);
    float behind = step > 0 ? edges.start : edges.end, ahead = step > 0 ? edges.end : edges.start;
    for (; key >= 0 && key < data.Count(); key += step * m_Unit) {
        // A row past the edge ahead gets no new cells, but a live one is still visited so that it
        // can be released.
        bool isAhead = cursor * sign > ahead * sign;
        Row row = FillRow(key, !isAhead);
        float next = cursor + row.depth * sign, start = std::min(cursor, next);
        if (row.hasNew) PlaceRow(key, row, start);
        if (!row.hadLive && !row.hasNew) return;
        auto indexAt = [&](float at) {
            // With 2 cells per row, row 4 starting at 100 and 50 deep, position 125 gives 2 * 25 /
            // 50 = 1 and so index 5. The clamp keeps the result inside the row when the edge lies
            // outside it.
            float into = row.depth > 0 ? unit * (at - start) / row.depth : 0;
            return static_cast<float>(key) + std::clamp(into, 0.f, unit - IndexEpsilon);
        };

        // `index` follows the focus point: a row that ends short of it hands over to the next one,
        // and at the end of the data the clamp leaves it with the last row.
        if (next * sign < edges.focus * sign)
            index = std::clamp(key + step * m_Unit, 0, maxIndex);
        else if (cursor * sign <= edges.focus * sign)
            index = std::min(index, key);
        if (key == index) {
            basePos = start;
            baseOffset = start - edges.focus;
            baseIndex = indexAt(edges.focus);
        }

        // A row wholly behind the view was still filled, because only its cells tell how far the
        // cursor must advance.
        if (isAhead || next * sign < behind * sign) {
            for (int item = key; item < RowEnd(key); ++item) ReleaseCell(item);
        } else {
            if (static_cast<float>(key) <= startIndex) {
                beginPos = start;
                startIndex = indexAt(edges.start);
            }
            if (static_cast<float>(key) >= endIndex) {
                endPos = start + row.depth;
                endIndex = indexAt(edges.end);
            }
            // A row that could not be filled ends the pass, as does an all new row that reaches
            // the edge. After a row with live cells the walk goes on, since live rows beyond the
            // edge may need releasing.
            if (!row.isWhole || (!row.hadLive && next * sign >= ahead * sign)) return;
        }
        cursor = next;
    }
}

ScrollViewTable::Row ScrollViewTable::FillRow(int key, bool mayCreate) {
    Row row;
    for (int item = key; item < RowEnd(key); ++item) {
        Node* cell = renders.Find(item).Get();
        row.isWhole = cell || (mayCreate && m_Item && renders.Count() < maxRenderNumber);
        if (!row.isWhole) break;
        (cell ? row.hadLive : row.hasNew) = true;
        // The line above must see `cell` while it is still null for a new cell. Measuring waits
        // until after TakeCell, because onRender may change the size.
        if (!cell) cell = &TakeCell(item);
        row.depth = std::max(row.depth, DepthOf(*cell));
        row.breadth += BreadthOf(*cell);
    }
    return row;
}

void ScrollViewTable::PlaceRow(int key, const Row& row, float start) {
    float across = DotOf(StartCorner(lastMovePos), layout);
    if (m_Center) across += (std::abs(DotOf(viewRect->Size(), layout)) - row.breadth) / 2;
    for (int item = key; item < RowEnd(key); ++item) {
        Ref<Node> cell = renders.Find(item);
        if (!cell) return;
        float depth = DepthOf(*cell), breadth = BreadthOf(*cell);
        // Cells are placed by their centres. In a row 100 deep, a cell 60 deep with `m_Align` 0.5
        // moves on by 20, so its centre lies 50 past the row's start.
        cell->SetAnchoredPosition(shift * (start + depth / 2 + m_Align * (row.depth - depth)) +
                                  layout * (across + breadth / 2));
        across += breadth;
    }
}

void ScrollViewTable::UpdateEnds(const Edges& edges) {
    atFront = startIndex < static_cast<float>(m_Unit) || renders.Find(0);
    atBack = startIndex >= static_cast<float>(maxIndex) || renders.Find(maxIndex);
    atBoth = atFront && atBack;
    if (!atBoth) return;
    float frontGap = beginPos - edges.start, backGap = edges.end - endPos;
    if (frontGap + backGap >= 0) {
        endPos += frontGap + backGap;
        fitted = true;
        // Limits overscroll towards the back to the depth of row 0. In a view of 500 with
        // `m_Elastic` 0.2 the allowance is 100; a first row 60 deep lowers `endPos` by 40, so
        // OnScroll steps in after 60.
        if (Node* first = ReferenceCell(0)) endPos -= std::max(ViewLength() * m_Elastic - DepthOf(*first), 0.f);
    }
    if (frontGap < 0 || backGap < 0) atBoth = false;
    // When the rows exceed the view and both ends are live, the nearer end counts. Gaps of -80 in
    // front and -20 at the back clear `atFront`, so Resize aligns the content with the back.
    if (frontGap < backGap && backGap < -frontGap) atFront = false;
}

void ScrollViewTable::UpdateScrollbar() {
    if (!scrollbar) return;
    float visible = endIndex - startIndex, total = LastIndex();
    bool scrolls = visible < total && data.Count() > 0;
    // The factor is 1 or -1 and mirrors the value: in a table from the top, index 0 gives (0 -
    // 0.5) * -1 + 0.5 = 1, the top of the track. The member is set before the scrollbar, whose
    // SetValue calls back into this class and finds the values equal, which ends the loop there.
    scrollbarValue = scrolls ? (startIndex / (total - visible) - 0.5f) * (shift.x + shift.y) + 0.5f : 1;
    scrollbar->SetSize(scrolls ? visible / total : 1);
    scrollbar->SetValue(scrollbarValue);
}

// Moves the content one way and its cells the other. At an end of the data the content's edge meets the last row, so
// the scroll view stops there.
void ScrollViewTable::Resize() {
    if (!viewRect) return;
    Vec2 size = GetNode().Size(), corner = Scaled(size, anchor + Vec2{0.5f, -0.5f});
    float contentStart = DotOf(corner, shift), along = 0;
    // Counts the views between the content's start and the visible start. Away from the ends, a
    // count outside 5 to 15 is brought back to 10: at 16 the content moves 6 views along `shift`.
    float viewsIn = (EdgesAt(lastMovePos).start - contentStart) / ViewLength();
    if (atBoth || atFront)
        along = beginPos - contentStart;
    else if (atBack)
        along = endPos - contentStart - std::abs(DotOf(size, shift));
    else if (viewsIn < 5 || viewsIn > 15)
        along = (viewsIn - 10) * ViewLength();
    Vec2 delta = shift * along + layout * DotOf(StartCorner(lastMovePos) - corner, layout);
    if (delta == Vec2{}) return;
    scrollView->Rebase(delta);
    for (const auto& live : renders.live)
        if (live.view) live.view->SetAnchoredPosition(live.view->AnchoredPosition() - delta);
    // Stored positions follow the cells, and `lastMovePos` follows the content, so OnLate does not
    // take the correction for a scroll.
    for (float* position : {&beginPos, &endPos, &basePos}) *position -= along;
    lastMovePos += delta;
}

// Drags.

void ScrollViewTable::OnScroll() {
    endDragFront = endDragBack = false;
    if (!atFront && !atBack) return;
    Vec2 target = GetNode().AnchoredPosition();
    Edges edges = EdgesAt(target);
    float allowed = ViewLength() * m_Elastic;
    if (float over = beginPos - edges.start - allowed; atFront && over > 0) {
        target -= shift * over;
        if (dragging && !std::exchange(dragFront, true)) onDragFront();
        endDragFront = true;
    } else if (over = edges.end - endPos - allowed; atBack && over > 0) {
        target += shift * over;
        if (dragging && !std::exchange(dragBack, true)) onDragBack();
        endDragBack = true;
    }
    if (renders.Count() == 0)
        baseOffset = 0;
    else
        GetNode().SetAnchoredPosition(atBoth && m_Fixed ? lastMovePos : target);
}

void ScrollViewTable::OnBeginDrag(PointerEvent& event) {
    OnDrag(event);
    dragFront = dragBack = endDragFront = endDragBack = false;
}

void ScrollViewTable::OnDrag(PointerEvent&) {
    dragging = true;
}

// `dragging` is cleared first so that Render may resize the content again, and `renderFlag` makes
// OnLate render even if nothing moved.
void ScrollViewTable::OnEndDrag(PointerEvent&) {
    dragging = false;
    renderFlag = true;
    if (std::exchange(endDragFront, false)) onEndDragFront();
    if (std::exchange(endDragBack, false)) onEndDragBack();
    if (fitted) Stop();
    if (fitted && startIndex > 0) Clamp();
    Resize();
}

// Moving to an index.

void ScrollViewTable::Clamp() {
    if (!viewRect || (dragging && !moving && !fitted)) return;
    if (startIndex == 0 || fitted)
        BringToEdge(0, 0, startIndex);
    else if (NearlyEqual(endIndex, LastIndex()))
        BringToEdge(1, LastIndex(), endIndex);
}

// Brings an index to the start edge (0) or the far edge (1) of the view.
void ScrollViewTable::BringToEdge(float edge, float target, float lastIndex) {
    // EdgesAt reads `focusAnchor`, so Shift aims at this edge for the moment. The final Render has
    // the normal focus again and finds the anchor row for it.
    focusAnchor = edge;
    NearIndex(target, lastIndex);
    focusAnchor = m_Anchor;
    Render();
}

// Brings the point that lies `offset` of the way through a live row to the focus point.
void ScrollViewTable::Shift(int key, float offset) {
    Node* cell = ReferenceCell(key);
    if (!cell) return;
    // The deepest cell's centre is the row's centre whatever `m_Align` is. A centre at 250, a
    // depth of 100 and an offset of 0.25 give 225.
    float point = DotOf(cell->AnchoredPosition(), shift) + (offset - 0.5f) * DepthOf(*cell);
    GetNode().SetAnchoredPosition(lastMovePos + shift * (EdgesAt(lastMovePos).focus - point));
    Render();
}

void ScrollViewTable::NearIndex(float target) {
    NearIndex(target, baseIndex);
    Clamp();
}

void ScrollViewTable::NearIndex(float target, float lastIndex) {
    target = std::max(std::min(target, LastIndex()), 0.f);
    int row = RowOf(target);
    if (!renders.Find(row)) {
        // A row that is not live has no known position. A distant one is reached by a jump; for a
        // near one the loop brings the border next to each missing row just past the focus, which
        // makes Render create that row.
        if (std::abs(index - row) > renders.Count() + 2 * m_Unit) return SetIndex(target);
        int step = lastIndex < target ? m_Unit : -m_Unit;
        for (int key = index; step > 0 ? key < row : key > row; key += step)
            if (!renders.Find(key + step)) Shift(key, step > 0 ? 1 + IndexEpsilon : -IndexEpsilon);
    }
    Shift(row, (target - static_cast<float>(row)) / static_cast<float>(m_Unit));
}

void ScrollViewTable::SetIndex(float target) {
    target = std::max(std::min(target, LastIndex()), 0.f);
    int row = index = RowOf(target);
    // At an offset of exactly 0 the backward pass would find the focus on the border of the row
    // before and make that row the anchor; -1 avoids this. Clear below makes Render use this
    // offset instead of `basePos`.
    baseOffset = row == 0 && m_Anchor == 0 ? 0.1f : -1;
    if (!viewRect) return;
    Clear();
    Render();
    Stop();
    if (float into = target - static_cast<float>(row); into != 0) Shift(row, into / static_cast<float>(m_Unit));
    Clamp();
}

void ScrollViewTable::SetValue(float value) {
    // Rows of different depth change how many indexes are in view, so one step may miss the value
    // and is repeated. The target inverts UpdateScrollbar's formula: 90 hidden indexes and the
    // value 0.25 in a table from the top give 90 * 0.75 = 67.5.
    constexpr int MostCorrections = 5;
    for (int i = 0; i < MostCorrections && !moving && !NearlyEqual(value, scrollbarValue); ++i) {
        float hidden = LastIndex() - (endIndex - startIndex);
        if (hidden <= 0 || data.Count() == 0) return;
        BringToEdge(0, hidden * ((value - 0.5f) * (shift.x + shift.y) + 0.5f), startIndex);
        Clamp();
    }
}

}
