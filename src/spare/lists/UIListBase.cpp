/*
 * Runs a scrolling list or grid in which only the entries near the viewport own nodes. The
 * constructor reads the layout group's measures and makes one container for each column, and the
 * views of later rows hang below these containers. BuildSlots adapts the slots and the content's
 * length to the data, and Update calls Refresh, which gives back items that are far away and has
 * PutItem fill the slots that came near. Views and items given back are used again. The derived
 * class supplies the data, makes the items and binds them.
 */
#include "spare/lists/UIListBase.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "platform/core/Clock.h"
#include "platform/scene/LayoutElement.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/widgets/PinContent.h"

namespace Game {

UIListBase::UIListBase(Node& view, std::string_view templatePath, UIListLayout layout, Object* context)
    : context(context), itemTemplate(view.Find(templatePath)), scrollView(view.Get<ScrollView>()), layout(layout) {
    if (itemTemplate) content = itemTemplate->Parent();
    if (!scrollView || !content || !content->Parent() || !ReadLayout()) {
        Log::Error("The list {0} needs a scroll view, an item template and a layout group", view.Path());
        // A null content switches the list off: BuildSlots, Refresh and ScrollTo then return at
        // once, and the sizes read 0.
        content = nullptr;
        return;
    }
    PinContent(*content, ScrollAxis(), ScrollAxis() == Axis::X ? 0 : 1);
    MakeSlotTemplate();
    itemTemplate->SetActive(false);
    referenceSize = view.Size().x;
}

bool UIListBase::ReadLayout() {
    LayoutGroup* group = content->Get<GridLayout>();
    if (layout == UIListLayout::Vertical) group = content->Get<VerticalLayout>();
    if (layout == UIListLayout::Horizontal) group = content->Get<HorizontalLayout>();
    if (!group) return false;
    LayoutGroup::Rules rules = group->GetRules();
    spacing = Along(rules.spacing, ScrollAxis());
    padding = static_cast<float>(layout == UIListLayout::Horizontal ? rules.padding.left : rules.padding.top);
    cellSize = layout == UIListLayout::Grid ? rules.cellSize.y : Along(itemTemplate->Size(), ScrollAxis());
    if (layout == UIListLayout::Grid && rules.columns <= 0) {
        // One spacing is added because n cells have only n - 1 gaps. With 480 free, cells of 90
        // and spacing 10, 490 / 100 gives 4 columns. The minimum of 1 also keeps the divisions by
        // groupCount valid.
        float width = content->Parent()->Size().x - static_cast<float>(rules.padding.left + rules.padding.right);
        rules.columns = std::max(static_cast<int>((width + rules.spacing.x) / (rules.spacing.x + rules.cellSize.x)), 1);
    }
    if (layout == UIListLayout::Grid) groupCount = rules.columns;
    // The group sees only the first row, so it must neither centre that row nor shrink the content to it.
    const bool isAcross = ScrollAxis() == Axis::X;
    Along(rules.align, ScrollAxis()) = isAcross ? 0 : 1;
    group->SetRules(rules);
    if (auto* fit = content->Get<FitContent>())
        fit->SetFit(fit->Fits(Axis::X) && !isAcross, fit->Fits(Axis::Y) && isAcross);
    return true;
}

// The item's layout sizes move to the slot, since the group lays out the slots of the first row
// and the items merely fill them. Needs groupCount, so ReadLayout has to run first.
void UIListBase::MakeSlotTemplate() {
    slotTemplate = Node::Create("Slot", content.Get());
    slotTemplate->SetActive(false);
    slotTemplate->SetLayer(itemTemplate->Layer());
    slotTemplate->SetPlacement(itemTemplate->Placement());
    if (auto* element = itemTemplate->Get<LayoutElement>()) {
        slotTemplate->Attach<LayoutElement>()->SetSizes(element->GetSizes());
        element->RemoveNow();
    }
    while (std::ssize(firstRow) < groupCount) firstRow.emplace_back(Node::Copy(*slotTemplate, content.Get()));
}

void UIListBase::Dispose() {
    // Live items go back first, while their slots still exist, so that the loop over the spare
    // items releases them too.
    items.ForEach([&](int index) { GiveBack(index); });
    if (slotTemplate) slotTemplate->Destroy();
    for (const Ref<Node>& first : std::exchange(firstRow, {}))
        if (first) first->Destroy();
    for (const auto& item : items.spare) item->Release();
    slots.clear();
    items.spare.clear();
    slotViews.spare.clear();
    content = nullptr;
    DropData();
}

// Geometry.

float UIListBase::GetViewportSize() const {
    return content ? Along(content->Parent()->Size(), ScrollAxis()) : 0;
}

float UIListBase::GetContentSize() const {
    return content ? Along(content->Size(), ScrollAxis()) : 0;
}

// The distance from the content's start to the entry's row. With 4 columns, padding 10, cells of
// 90 and spacing 10, entry 9 is in row 2 and lies at 210.
float UIListBase::GetItemPosition(int index) const {
    int row = index / groupCount;
    return padding + (cellSize + spacing) * static_cast<float>(row);
}

// Positive when a horizontal list is scrolled on, but negative for a vertical one, whose content
// moves up. ScrollTo takes the same signs, and Refresh turns them round.
float UIListBase::GetScrollPos() const {
    return content ? -Along(content->AnchoredPosition(), ScrollAxis()) : 0;
}

void UIListBase::ScrollTo(int index, float duration) {
    ScrollTo(ScrollAxis() == Axis::X ? GetItemPosition(index) : -GetItemPosition(index), duration);
}

void UIListBase::ScrollTo(float position, float duration) {
    if (!content) return;
    Vec2 target = content->AnchoredPosition();
    Along(target, ScrollAxis()) = -position;
    // The running tween and the scroll view's own motion both have to end, or they would carry the
    // content away from the new target.
    scrolling.Kill();
    scrollView->Stop();
    if (duration > 0)
        scrolling = Tween::MoveAnchored(*content, target, duration);
    else
        content->SetAnchoredPosition(target);
}

void UIListBase::Bind(Callback<Vec2> listener) {
    if (scrollView) scrollView->moved.Add(std::move(listener));
}

// Slots and items.

void UIListBase::BuildSlots(int keptCount) {
    if (!content) return;
    const int count = DataCount();
    // AddDataRange keeps the items it already had, while SetDatas passes 0 and so gives back all
    // of them. This comes before the resize because GiveBack still reads the slot of each index.
    items.ForEachOutside(0, keptCount - 1, [&](int index) { GiveBack(index); });
    slots.resize(static_cast<size_t>(count));
    for (int i = 0; const Ref<Node>& first : firstRow) first->SetActive(i++ < count);
    Vec2 size = content->Size();
    // Rounds up to whole rows: 9 entries in 4 columns give 12 / 4 = 3, so the content ends where
    // row 3 would begin.
    Along(size, ScrollAxis()) = GetItemPosition(count + groupCount - 1);
    content->SetSize(size);
    needUpdate = true;
}

void UIListBase::Update() {
    constexpr float UpdateInterval = 0.1f;
    currentTime += static_cast<float>(Clock::FrameTime());
    if (currentTime >= UpdateInterval) {
        currentTime = std::fmod(currentTime, UpdateInterval);
        needUpdate = true;
    }
    // The flag stays set: a refresh is cheap, and a fast glide would otherwise show empty slots.
    if (needUpdate) Refresh();
}

void UIListBase::Refresh() {
    float pitch = cellSize + spacing;
    if (!content || pitch <= 0) return;
    float scrolled = ScrollAxis() == Axis::X ? GetScrollPos() : -GetScrollPos();
    int first = static_cast<int>(std::floor((scrolled - padding) / pitch));
    int last = static_cast<int>(std::floor((scrolled + GetViewportSize() - padding) / pitch));
    // The data is shared and may have shrunk since BuildSlots, so both counts set the limit. For
    // an empty list this is -1, and every item goes back.
    int lastEntry = std::min(static_cast<int>(slots.size()), DataCount()) - 1;
    // Keeps one row more on each side than the loop below fills. In a single column with rows 2 to
    // 5 in view, 1 to 6 are filled and 0 to 7 kept, so small moves to and fro do not swap items.
    items.ForEachOutside(groupCount * (first - 2), std::min(groupCount * (last + 2), lastEntry),
                         [&](int index) { GiveBack(index); });
    for (int i = std::max(groupCount * (first - 1), 0); i <= std::min(groupCount * (last + 1), lastEntry); ++i)
        if (!items.Find(i)) PutItem(i);
    if (referenceSize <= 0) return;
    items.ForEach([&](int index) {
        Vec3 at = firstRow[static_cast<size_t>(index % groupCount)]->LocalPosition() +
                  slots[static_cast<size_t>(index)].LocalPosition();
        float offset = (ScrollAxis() == Axis::X ? at.x : -at.y) - scrolled;
        // An offset of 0 gives 1, one of referenceSize gives 0.5, and beyond twice that size the
        // value turns negative.
        items.Find(index)->DistancePercentFromViewCenter(1 - std::abs(offset) / (2 * referenceSize));
    });
}

Node* UIListBase::TakeSlotView(int index) {
    Ref<Node> view = slotViews.Take(index, [&] { return Node::Create("Slot", content.Get()); });
    view->SetLayer(slotTemplate->Layer());
    // A reused view may come from another column, so its parent is set each time.
    view->SetParent(firstRow[static_cast<size_t>(index % groupCount)].Get());
    view->SetPlacement({{0, 0}, {1, 1}, slotTemplate->Pivot(), {}, {}});
    // The padding is taken off because the container in the first row already lies behind it.
    // Entry 9 of the example at GetItemPosition gets 210 - 10 = 200.
    view->SetInset(ScrollAxis() == Axis::X ? Node::Edge::Left : Node::Edge::Top, GetItemPosition(index) - padding,
                   cellSize);
    return view.Get();
}

void UIListBase::PutItem(int index) {
    // The slot has to be filled first, as a newly made item is copied into its view.
    UIListSlot& slot = slots[static_cast<size_t>(index)] = UIListSlot(TakeSlotView(index));
    auto item = items.Take(index, [&] {
        Node* view = Node::Copy(*itemTemplate, slot.GetViewObject());
        view->SetAnchors({0, 0}, {1, 1});
        view->SetOffsets({}, {});
        auto made = MakeItem();
        made->Init(*view, context.Get());
        return made;
    });
    slot.AddItem(*item);
    item->SetIndex(index);
    item->SetSelected(index == currentSelect);
    // Bound last, when the item already has its slot, index and selection.
    BindItem(*item, index);
}

// The index must belong to a live item. The item is disposed here each time it leaves a slot, but
// released only when the whole list is disposed.
void UIListBase::GiveBack(int index) {
    auto item = items.Release(index);
    item->Dispose();
    std::exchange(slots[static_cast<size_t>(index)], UIListSlot()).RemoveItem();
    slotViews.Release(index);
    // Spare items wait under the scroll view, so they are destroyed with the window.
    if (scrollView && item->GetViewObject()) item->SetParent(&scrollView->GetNode());
}

// Binds the live items again after the data has changed in place. The others get their data when
// PutItem places them.
void UIListBase::ApplyData() {
    items.ForEach([&](int index) {
        if (index < DataCount()) BindItem(*items.Find(index), index);
    });
}

void UIListBase::Select(int index) {
    if (auto previous = items.Find(currentSelect)) previous->SetSelected(false);
    // Remembered even if the entry has no item now, since PutItem marks the item once it scrolls
    // into reach.
    currentSelect = index;
    if (auto item = items.Find(index)) item->SetSelected(true);
}

}
