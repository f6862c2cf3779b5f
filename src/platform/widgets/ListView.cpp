#include "platform/widgets/ListView.h"

#include "platform/scene/Node.h"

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
    pitch = pattern->Size().y;
    Resize();
    rows.ForEach([&](int index) { rows.Release(index); });
    Fill();
}

void ListView::SetTail(float height) {
    tail = height;
    if (pattern) Resize();
}

void ListView::Resize() {
    Content()->SetSize({Content()->Size().x, static_cast<float>(count) * pitch + tail});
}

Node* ListView::RowOf(int index) const {
    return rows.Find(index).Get();
}

float ListView::Above() const {
    // It stays in local space, because a window that is just opening has the scale 0.
    float windowTop = (Viewport()->LocalRect().Top() - Content()->LocalPosition().y) / Content()->LocalScale().y;
    return Content()->LocalRect().Top() - windowTop;
}

void ListView::ScrollTo(int index, float seconds, float offset) {
    if (!Viewport() || index < 0 || index >= count) return;
    scrolling.Kill();
    Stop();
    float above = static_cast<float>(index) * pitch + offset, most = Content()->Size().y - Viewport()->Size().y;
    if (settings.ends != Ends::Free) above = std::clamp(above, 0.f, std::max(most, 0.f));
    Vec2 target = ContentPosition() + Vec2{0, above - Above()};
    if (seconds > 0) {
        scrolling = Tween::MoveAnchored(*Content(), target, seconds);
    } else {
        SetContentPosition(target);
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
    bind = {};
    scrolling = {};
}

void ListView::OnPressBelow(PointerEvent& event) {
    scrolling.Kill();
    ScrollView::OnPressBelow(event);
}

void ListView::OnWheel(PointerEvent& event) {
    scrolling.Kill();
    ScrollView::OnWheel(event);
}

void ListView::Fill() {
    if (pitch <= 0 || !Viewport()) return;
    float above = Above();
    int first = std::max(static_cast<int>(std::floor(above / pitch)), 0);
    int last = std::min(static_cast<int>(std::ceil((above + Viewport()->Size().y) / pitch)), count) - 1;
    rows.ForEachOutside(first, last, [&](int index) { rows.Release(index); });
    for (int index = first; index <= last; ++index)
        if (!RowOf(index)) Show(index);
    for (const Ref<Node>& row : rows.spare)
        if (row) row->SetActive(false);
}

void ListView::Show(int index) {
    // The oldest row is reused first, so that a rebound list keeps its rows in order.
    std::ranges::sort(rows.spare, {}, [](const Ref<Node>& row) { return row ? -row->Id() : 0; });
    Node& node = *rows.Take(index, [&] { return Node::Copy(*pattern, Content()); });
    node.SetInset(Node::Edge::Top, static_cast<float>(index) * pitch, pitch);
    node.SetActive(true);
    bind(index, node);
}

}
