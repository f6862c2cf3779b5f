/*
 * Shows a long list with a few views that are moved to new entries as the content scrolls. Setup
 * sizes the content for all entries, makes up to itemGenerate views and places them. From then on
 * OnScrollChange works out the first visible entry and either moves one view from one end to the
 * other or, after a larger jump, has PlaceAll lay them all out anew. arrayCurrent records which
 * view shows which entry.
 */
#include "spare/lists/ReuseScrollView.h"

#include <string>
#include <utility>

#include "platform/core/Log.h"
#include "platform/widgets/PinContent.h"
#include "spare/lists/ReuseItemBase.h"

namespace Game {

void ReuseScrollView::OnCreate() {
    scrollView = GetNode().Get<ScrollView>();
    if (!scrollView) return;
    if (!content) content = scrollView->Content();
    scrollView->moved.Add({this, &ReuseScrollView::OnScrollChange});
}

void ReuseScrollView::Setup(int numberItem, Node* pattern) {
    itemTemplate = pattern;
    totalNumberItem = std::max(numberItem, 0);
    Setup();
}

void ReuseScrollView::Setup() {
    if (!itemTemplate) return Log::Error("No item template is linked to {0}", GetNode().Path());
    if (IsHorizontal())
        PinContent(*content, Axis::X, horizontalType == HorizontalType::LeftToRight ? 0 : 1);
    else
        PinContent(*content, Axis::Y, verticalType == VerticalType::TopToBottom ? 1 : 0);
    Vec2 size = content->Size();
    (IsHorizontal() ? size.x : size.y) = std::trunc(itemSize * static_cast<float>(totalNumberItem));
    content->SetSize(size);
    // Views are added when needed but not removed: with 10 made and 4 entries left, the other six
    // are only switched off.
    int used = std::min(itemGenerate, totalNumberItem);
    while (std::ssize(loopItemList) < used) loopItemList.emplace_back(MakeView());
    for (int i = 0; const Ref<Node>& view : loopItemList) view->SetActive(i++ < used);
    PlaceAll(0);
    // A list that is set up again may be scrolled already.
    cacheOld = -1;
    OnScrollChange({});
}

// The pivot goes to the edge where the list starts, so that itemSize times the index places that
// edge of the view.
Node* ReuseScrollView::MakeView() {
    Node* view = Node::Copy(*itemTemplate, content.Get());
    view->SetLocalScale(1);
    RectPlacement place = view->Placement();
    if (IsHorizontal() && horizontalType == HorizontalType::RigthToLeft)
        place.pivot.x = place.anchorMin.x = place.anchorMax.x = 1;
    else if (IsHorizontal())
        place.pivot.x = 0;
    else if (verticalType == VerticalType::BottomToTop)
        place.pivot.y = place.anchorMin.y = place.anchorMax.y = 0;
    else
        place.pivot.y = 1;
    view->SetPlacement(place);
    view->EnsureCreated();
    return view;
}

Vec3 ReuseScrollView::GetLocationAppear(int index, float x, float y) const {
    // With an itemSize of 68, entry 3 lies at y = -204 from top to bottom and at 204 from bottom
    // to top.
    float distance = itemSize * static_cast<float>(index);
    if (IsHorizontal()) return {horizontalType == HorizontalType::LeftToRight ? distance : -distance, y};
    return {x, verticalType == VerticalType::TopToBottom ? -distance : distance};
}

int ReuseScrollView::CurrentIndex() const {
    if (itemSize <= 0) return 0;
    Vec2 at = content->AnchoredPosition();
    float distance = IsHorizontal() ? (horizontalType == HorizontalType::LeftToRight ? -at.x : at.x)
                                    : (verticalType == VerticalType::TopToBottom ? at.y : -at.y);
    // Scrolled by 150 at an itemSize of 68, the first entry is 2. The outer max turns the -1 of an
    // empty list into 0.
    return std::max(std::min(static_cast<int>(distance / itemSize), totalNumberItem - 1), 0);
}

void ReuseScrollView::Reload(Node& view, int indexReload) {
    // FixFastReload recognises a view by this name, so an override of Reload has to call the base.
    view.SetName("item_" + std::to_string(indexReload));
    Vec3 at = view.LocalPosition();
    view.SetLocalPosition(GetLocationAppear(std::max(indexReload, 0), at.x, at.y));
    if (auto* item = view.Get<ReuseItemBase>()) item->Reload(*this, indexReload);
}

void ReuseScrollView::Show(Ref<Node> view, int index) {
    if (!view) return;
    arrayCurrent.Put(index, view);
    Reload(*view, index);
}

void ReuseScrollView::PlaceAll(int index) {
    int used = std::min({itemGenerate, totalNumberItem, static_cast<int>(loopItemList.size())});
    // Near the end the views stay on the last entries: with 20 entries and 10 views, index 15
    // starts at 10.
    int start = std::clamp(index, 0, totalNumberItem - used);
    arrayCurrent.live.clear();
    for (int n = 0; n < used; ++n) Show(loopItemList[static_cast<size_t>(n)], start + n);
}

bool ReuseScrollView::FixFastReload(int index) {
    // For index 5 and 10 views this checks 6 to 13. It leaves out 5 and 14, because a single step
    // leaves just one of those ends open, which OnScrollChange fills.
    for (int next = index + 1; next < std::min(index + itemGenerate - 1, totalNumberItem); ++next) {
        Ref<Node> view = arrayCurrent.Find(next);
        if (view && view->Name() == "item_" + std::to_string(next)) continue;
        PlaceAll(index);
        return true;
    }
    return false;
}

void ReuseScrollView::OnScrollChange(Vec2) {
    if (arrayCurrent.Count() == 0) return;
    int index = CurrentIndex(), last = index + itemGenerate - 1;
    if (std::exchange(cacheOld, index) == index || FixFastReload(index)) return;
    // Going back from 6 to 5 takes the view of 15 for entry 5; going on from 4 to 5 takes the view
    // of 4 for entry 14.
    if (!arrayCurrent.Find(index))
        Show(arrayCurrent.Remove(last + 1), index);
    else if (last < totalNumberItem && !arrayCurrent.Find(last))
        Show(arrayCurrent.Remove(index - 1), last);
    // After a jump to the very last entry there were no later views to find out of order.
    if (!arrayCurrent.Find(index)) PlaceAll(index);
}

}
