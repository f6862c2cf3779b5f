/*
 * Turns a scroll position into a range of item indices and keeps one row node bound for each index
 * in it. SetCount measures the template, sizes the content and rebinds the rows; afterwards OnLate
 * lets the base class move the content and then refills. Scrolling by code runs as a tween, which
 * any press, drag or wheel turn ends so that the two do not pull against each other.
 */
#include "platform/widgets/ListView.h"

#include "platform/widgets/PinContent.h"

namespace Platform {

void ListView::SetTemplate(Node* row) {
    pattern = row;
    if (row) row->SetActive(false);
}

void ListView::SetCount(int items) {
    if (!Viewport()) return;
    if (!pattern) SetTemplate(Content()->Child(0));
    if (!pattern) return;
    count = std::max(items, 0);
    pitch = Along(pattern->Size(), ScrollAxis());
    Resize();
    // Releasing the rows makes Fill bind each visible one again, even where its index stays the
    // same.
    rows.ForEach([&](int index) { rows.Release(index); });
    Fill();
}

void ListView::SetTail(float length) {
    tail = length;
    // Without a template the tail is only stored; SetCount adds it when it resizes the content.
    if (pattern) Resize();
}

void ListView::Resize() {
    PinContent(*Content(), ScrollAxis(), StartsAtUpperEnd() ? 1 : 0);
    Vec2 size = Content()->Size();
    Along(size, ScrollAxis()) = static_cast<float>(count) * pitch + tail;
    Content()->SetSize(size);
}

Node* ListView::RowOf(int index) const {
    return rows.Find(index).Get();
}

float ListView::Passed() const {
    // It stays in local space, because a window that is just opening has the scale 0.
    auto edgeOf = [&](const Node& node) {
        Rect rect = node.LocalRect();
        Vec2 corner = StartsAtUpperEnd() ? Vec2{rect.Right(), rect.Top()} : Vec2{rect.x, rect.y};
        return Along(corner, ScrollAxis());
    };
    // Brings the viewport's edge into the content's space. For a list from the top whose edges
    // both lie at 0, content moved up to y = 120 puts the window's edge at -120, so 120 have
    // passed.
    Vec3 at = Content()->LocalPosition(), scale = Content()->LocalScale();
    float windowEdge =
        (edgeOf(*Viewport()) - Along({at.x, at.y}, ScrollAxis())) / Along({scale.x, scale.y}, ScrollAxis());
    float distance = edgeOf(*Content()) - windowEdge;
    return StartsAtUpperEnd() ? distance : -distance;
}

void ListView::ScrollTo(int index, float seconds, float offset) {
    if (!Viewport() || index < 0 || index >= count) return;
    if (seconds > 0 && IsDragged()) return;
    scrolling.Kill();
    Stop();
    float before = static_cast<float>(index) * pitch + offset;
    // With 10 rows of 50 in a viewport of 200, `most` is 300, so scrolling to row 9 stops at 300
    // instead of 450.
    float most = Along(Content()->Size() - Viewport()->Size(), ScrollAxis());
    if (settings.ends != Ends::Free) before = std::clamp(before, 0.f, std::max(most, 0.f));
    Vec2 target = ContentPosition();
    Along(target, ScrollAxis()) += StartsAtUpperEnd() ? before - Passed() : Passed() - before;
    if (seconds > 0) {
        scrolling = Tween::MoveAnchored(*Content(), target, seconds);
    } else {
        SetContentPosition(target);
        // A jump fills at once, so RowOf finds the item right after the call; a tween leaves that
        // to OnLate.
        Fill();
    }
}

void ListView::OnLate() {
    ScrollView::OnLate();
    Fill();
}

void ListView::OnCopied(const CopyMap& map) {
    ScrollView::OnCopied(map);
    map.Follow(pattern);
    for (auto& row : rows.live) map.Follow(row.view);
    for (auto& row : rows.spare) map.Follow(row);
    // The copy lets go of the original's callback and tween; its rows and template now point to
    // the copied nodes.
    bind = {};
    scrolling = {};
}

void ListView::OnPressBelow(PointerEvent& event) {
    scrolling.Kill();
    ScrollView::OnPressBelow(event);
}

void ListView::OnBeginDrag(PointerEvent& event) {
    scrolling.Kill();  // it may have begun after the press
    ScrollView::OnBeginDrag(event);
}

void ListView::OnWheel(PointerEvent& event) {
    scrolling.Kill();
    ScrollView::OnWheel(event);
}

void ListView::Fill() {
    if (pitch <= 0 || !Viewport()) return;
    float passed = Passed(), seen = Along(Viewport()->Size(), ScrollAxis());
    // With pitch 50, 120 passed and 200 seen, this gives rows 2 to 6. Overscroll makes `passed`
    // negative, hence the lower bound of 0.
    int first = std::max(static_cast<int>(std::floor(passed / pitch)), 0);
    int last = std::min(static_cast<int>(std::ceil((passed + seen) / pitch)), count) - 1;
    // Rows that left the view are released before new ones are shown, so they can be reused in the
    // same pass. Only those still spare at the end are hidden.
    rows.ForEachOutside(first, last, [&](int index) { rows.Release(index); });
    for (int index = first; index <= last; ++index)
        if (!RowOf(index)) Show(index);
    for (const Ref<Node>& row : rows.spare)
        if (row) row->SetActive(false);
}

void ListView::Show(int index) {
    // The oldest row is reused first, so that a rebound list keeps its rows in order.
    std::ranges::sort(rows.spare, {}, [](const Ref<Node>& row) { return row ? -row->Id() : 0; });
    // Take reuses from the back, where the sort has put the lowest id: 9, 5, 3 hands out 3 first.
    Node& node = *rows.Take(index, [&] { return Node::Copy(*pattern, Content()); });
    node.SetInset(start, static_cast<float>(index) * pitch, pitch);
    node.SetActive(true);
    // Called last, so that a row hidden by the callback stays hidden.
    bind(index, node);
}

}
