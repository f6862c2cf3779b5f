/*
 * Selects the shown cell nearest to the marker and moves the content until that cell is centred.
 * Drags, steps and jumps set currentSelectNode and targetPos and raise isAdjusting; the base's
 * OnLate then calls AdjustScrollContent until the content arrives. The delegate is told when the
 * glide starts, not when it ends. Only cells of the shown run can be selected, so the run has to
 * match the content's position before a search.
 */
#include "spare/lists/ring/CircleListView.h"

#include <limits>

#include "platform/core/Clock.h"

namespace Game {

void CircleListView::OnCreate() {
    OptimizeScrollView::OnCreate();
    // The base sets scrollView and leaves it null on failure. Centring the first or last cell can
    // need a content position beyond the list's ends.
    if (scrollView) scrollView->settings.ends = ScrollView::Ends::Free;
}

void CircleListView::SetCoordinate(float value) {
    Vec3 position = scrollContent->LocalPosition();
    (ScrollAxis() == Axis::X ? position.x : position.y) = value;
    scrollContent->SetLocalPosition(position);
}

// Selection.

float CircleListView::CentringCoordinate(const ScrollCell& cell) const {
    // The cell's centre lies half a length forward of its position. With the marker at 200 and a
    // cell 100 wide at 300, the centre is 350 and the content must stand at -150.
    return Marker() - Along(PositionOf(cell) + Forward() * (LengthOf(cell) / 2), ScrollAxis());
}

float CircleListView::FindSelectNodePos() {
    float nearest = std::numeric_limits<float>::infinity();
    currentSelectNode = nullptr;
    ForEachShown([&](CellNode& shown) {
        float distance = std::abs(CentringCoordinate(*shown.Value) - Coordinate());
        // On a tie the later cell wins. With no shown cell the selection stays null and the
        // current coordinate is returned, so a glide to it goes nowhere.
        if (distance > nearest) return;
        nearest = distance;
        currentSelectNode = &shown;
    });
    return currentSelectNode ? CentringCoordinate(*currentSelectNode->Value) : Coordinate();
}

void CircleListView::FindCurrentPos() {
    bool hasAxis = scrollView->settings.horizontal || scrollView->settings.vertical;
    if (currentSelectNode) targetPos = hasAxis ? CentringCoordinate(*currentSelectNode->Value) : 0;
}

void CircleListView::TriggerSelect() {
    if (currentSelectNode) selectDelegate(currentSelectNode->Value->Idx, currentSelectNode->Value->GetNode());
}

void CircleListView::GlideToNearest() {
    targetPos = FindSelectNodePos();
    isAdjusting = true;
    scrollView->Stop();
    TriggerSelect();
}

void CircleListView::StepSelection(CellNode* CellNode::*neighbour) {
    if (!currentSelectNode) return;
    bool forward = neighbour == &CellNode::Next;
    // Evaluated afresh at each use, because the catch-up below can change both the selection and
    // the ends of the run.
    auto isAtEnd = [&] { return currentSelectNode == (forward ? backNode : frontNode); };
    // Quick steps outrun the glide. The content catches up, so that the neighbour is never a spare cell.
    if (isAtEnd() || !currentSelectNode->Value->GetNode().IsActiveSelf()) {
        SetCoordinate(targetPos);
        UpdateFrontAndBackNode();
        FindSelectNodePos();
        if (!currentSelectNode) return;
    }
    // At an end of the run the fetch must first bring in the neighbour. If it returns false the
    // list has ended, and the same cell is selected and reported again.
    if (!isAtEnd() || (forward ? BackNodeNextFetch() : FrontNodePreviousFetch()))
        currentSelectNode = currentSelectNode->*neighbour;
    isAdjusting = true;
    FindCurrentPos();
    TriggerSelect();
}

void CircleListView::ScrollToIndex(int index) {
    // An index out of range skips the jump but still glides to the nearest cell.
    if (index >= 0 && index < GetDataSource().NumberOfCellsInTableView()) {
        float offset = 0, length = 0;
        for (int i = 0; i < index; ++i) {
            length = Along(GetDataSource().CellSizeForIndex(*this, i), ScrollAxis());
            offset += length + Gap();
        }
        SetCoordinate(Marker() - Along(Forward(), ScrollAxis()) * (offset + length / 2));
        // OnLate must bring the run to the new position before the search below. A glide still
        // under way would make it move the content back towards the old target.
        isAdjusting = false;
        OnLate();
    }
    GlideToNearest();
}

// Movement.

void CircleListView::OnBeginDrag(PointerEvent& event) {
    scrollView->OnBeginDrag(event);
    // Otherwise OnLate would go on pulling the content towards targetPos during the drag.
    isAdjusting = false;
}

void CircleListView::OnDrag(PointerEvent& event) {
    scrollView->OnDrag(event);
    UpdateItemScale();
}

void CircleListView::OnEndDrag(PointerEvent& event) {
    scrollView->OnEndDrag(event);
    speed = moveToCenterSpeed;
    GlideToNearest();
}

void CircleListView::AdjustScrollContent() {
    constexpr float Arrived = 0.001f;
    // Unscaled time keeps the glide independent of the game's time scale.
    auto seconds = static_cast<float>(Clock::UnscaledFrameTime());
    float next = Damp(Coordinate(), targetPos, speed, scrollView->settings.elasticity, seconds);
    SetCoordinate(next);
    if (std::abs(next - targetPos) < Arrived) isAdjusting = false;
    UpdateItemScale();
}

void CircleListView::UpdateItemScale() {
    if (!enableScale) return;
    // Spare cells are skipped; they keep their last scale until they are shown and this runs
    // again.
    ForEachShown([&](CellNode& shown) {
        shown.Value->UpdateScaleTrans(scrollContent->LocalPosition(), *centerSelectTransform,
                                      scrollView->settings.horizontal, scrollView->settings.vertical, selectItemScale,
                                      unselectItemScale);
    });
}

}
