/*
 * Places the children of a node in lines, stacks and grids. Measure tells what a group asks for
 * and Place sets the children's positions and sizes, one axis at a time with X first. Both start
 * from Members, so the same children count in each. Start turns alignment and spare room into an
 * offset, and Put writes the result to the child. Changed settings only mark the node through
 * LayoutChanged; the arranging comes later.
 */
#include "platform/scene/LayoutGroup.h"

#include <algorithm>
#include <cmath>

#include "platform/scene/LayoutElement.h"
#include "platform/scene/Node.h"

namespace Platform {

// Settings.

void LayoutElement::SetSizes(const Sizes& value) {
    if (sizes == value) return;
    sizes = value;
    LayoutChanged(GetNode());
}
void LayoutElement::OnShow() {
    LayoutChanged(GetNode());
}
void LayoutElement::OnHide() {
    LayoutChanged(GetNode());
}

void FitContent::SetFit(bool toWidth, bool toHeight) {
    width = toWidth, height = toHeight;
    LayoutChanged(GetNode());
}
void FitContent::OnShow() {
    LayoutChanged(GetNode());
}

void LayoutGroup::SetRules(const Rules& value) {
    if (rules == value) return;
    rules = value;
    LayoutChanged(GetNode());
}
void LayoutGroup::OnShow() {
    LayoutChanged(GetNode());
}
void LayoutGroup::OnHide() {
    LayoutChanged(GetNode());
}

// What all groups share.

std::vector<Node*> LayoutGroup::Members() const {
    std::vector<Node*> members;
    members.reserve(GetNode().Children().size());
    for (Node* child : GetNode().Children()) {
        if (!child->IsActiveSelf()) continue;
        auto* element = child->GetEnabled<LayoutElement>();
        if (!element || !element->GetSizes().ignoresGroup) members.push_back(child);
    }
    return members;
}

float LayoutGroup::PaddingAlong(Axis axis) const {
    return static_cast<float>(axis == Axis::X ? rules.padding.left + rules.padding.right
                                              : rules.padding.top + rules.padding.bottom);
}

// Spare space is split by the alignment. Insets count down from the top while align.y counts up,
// hence 1 - align.y: with 40 to spare, 1 starts right at the top padding and 0.5 starts 20 below
// it. When the content is too long, spare is negative and the overflow is split the same way.
float LayoutGroup::Start(Axis axis, float length) const {
    float spare = Along(GetNode().Size(), axis) - PaddingAlong(axis) - length;
    return axis == Axis::X ? rules.padding.left + spare * rules.align.x
                           : rules.padding.top + spare * (1 - rules.align.y);
}

void LayoutGroup::Put(Node& child, Axis axis, float from, float size) const {
    child.SetInset(axis == Axis::X ? Node::Edge::Left : Node::Edge::Top, from, size);
}

// Lines.

// A child that is not resized asks for its current size, or for the size it will be fitted to.
std::vector<LayoutSize> LineLayout::Sizes(const std::vector<Node*>& members, Axis axis) const {
    std::vector<LayoutSize> sizes;
    sizes.reserve(members.size());
    for (const Node* child : members) {
        if (SetsSize(axis)) {
            sizes.push_back(GetLayoutSize(*child, axis));
            continue;
        }
        auto* fit = child->GetEnabled<FitContent>();
        float size = fit && fit->Fits(axis) ? GetLayoutSize(*child, axis).preferred : Along(child->Size(), axis);
        // Equal minimum and preferred sizes with no flexible part keep Place from shrinking or
        // stretching the child.
        sizes.push_back({size, size, 0});
    }
    return sizes;
}

LayoutSize LineLayout::Together(const std::vector<LayoutSize>& sizes, Axis axis) const {
    LayoutSize all;
    for (const LayoutSize& w : sizes)
        all = axis == line ? LayoutSize{all.min + w.min, all.preferred + w.preferred, all.flexible + w.flexible}
                           : LayoutSize{std::max(all.min, w.min), std::max(all.preferred, w.preferred),
                                        std::max(all.flexible, w.flexible)};
    // An empty group has no gaps, and size() - 1 would wrap around for it. Three children have two
    // gaps, which count in the minimum too because spacing does not shrink.
    if (axis != line || sizes.empty()) return all;
    float gaps = Along(rules.spacing, line) * static_cast<float>(sizes.size() - 1);
    return {all.min + gaps, all.preferred + gaps, all.flexible};
}

LayoutSize LineLayout::Measure(Axis axis) const {
    LayoutSize all = Together(Sizes(Members(), axis), axis);
    float padding = PaddingAlong(axis);
    return {all.min + padding, all.preferred + padding, all.flexible};
}

void LineLayout::Place(Axis axis) {
    auto members = Members();
    auto sizes = Sizes(members, axis);
    float room = Along(GetNode().Size(), axis) - PaddingAlong(axis);
    // If space is short, all children shrink evenly from preferred towards minimum. Spare space goes to the flexible
    // ones.
    auto fit = [&](const LayoutSize& request) {
        // Two children with minimum 50 and preferred 100 and a spacing of 10 make 110 and 210
        // together. A room of 160 gives (160 - 110) / 100 = 0.5, so each gets 75, and 75 + 10 + 75
        // fills it.
        float grown = request.preferred > request.min
                          ? std::clamp((room - request.min) / (request.preferred - request.min), 0.f, 1.f)
                          : 1;
        // The room beyond the preferred size, per unit of flexible: 60 over a total of 3 gives 20,
        // so a child with flexible 2 grows by 40.
        return std::pair(grown, request.flexible > 0 ? std::max(0.f, room - request.preferred) / request.flexible : 0);
    };
    auto sizeOf = [](const LayoutSize& request, std::pair<float, float> fitted) {
        return request.min + (request.preferred - request.min) * fitted.first + request.flexible * fitted.second;
    };
    LayoutSize all = Together(sizes, axis);
    auto fitted = fit(all);
    float at = Start(axis, sizeOf(all, fitted));
    for (size_t i = 0; i < members.size(); ++i) {
        // Along the line all children share one pair of factors; across it each child is fitted to
        // the room alone.
        float size = sizeOf(sizes[i], axis == line ? fitted : fit(sizes[i]));
        Put(*members[i], axis, axis == line ? at : Start(axis, size), size);
        at += size + Along(rules.spacing, line);
    }
}

// Stacking rows.

std::vector<std::vector<Node*>> StackingRow::Columns() const {
    std::vector<Node*> members = Members();
    auto isSmall = [this](const Node* child) { return child->Size().y <= stacksUpTo; };
    auto levels = static_cast<size_t>(std::max(1.f, (GetNode().Size().y - PaddingAlong(Axis::Y)) / stacksUpTo));
    std::vector<std::vector<Node*>> columns;
    for (auto from = members.begin(); from != members.end();) {
        // Neighbouring small children form one run; a taller child gets a column to itself.
        auto end = isSmall(*from) ? std::find_if_not(from, members.end(), isSmall) : from + 1;
        for (auto left = static_cast<size_t>(end - from); left > 0; left = static_cast<size_t>(end - from)) {
            // Both divisions round up and are repeated for the rest of the run, which keeps the
            // columns even: 7 children at 3 levels become 3, 2 and 2, not 3, 3 and 1.
            size_t columnsLeft = (left + levels - 1) / levels, height = (left + columnsLeft - 1) / columnsLeft;
            columns.emplace_back(from, from + static_cast<std::ptrdiff_t>(height));
            from += static_cast<std::ptrdiff_t>(height);
        }
    }
    return columns;
}

float StackingRow::WidthOf(const std::vector<Node*>& column) const {
    float width = 0;
    for (const LayoutSize& size : Sizes(column, Axis::X)) width = std::max(width, size.preferred);
    return width;
}

LayoutSize StackingRow::Measure(Axis axis) const {
    if (axis == Axis::Y) return HorizontalLayout::Measure(axis);
    auto columns = Columns();
    float width = columns.empty() ? 0 : rules.spacing.x * static_cast<float>(columns.size() - 1);
    for (const auto& column : columns) width += WidthOf(column);
    width += PaddingAlong(axis);
    return {width, width, 0};
}

void StackingRow::Place(Axis axis) {
    // Measure includes the padding and Start subtracts it again, so it is taken out here to count
    // only once.
    float left = Start(Axis::X, Measure(Axis::X).preferred - PaddingAlong(Axis::X));
    for (const auto& column : Columns()) {
        float width = WidthOf(column), height = 0;
        auto sizes = Sizes(column, axis);
        for (const Node* child : column) height += child->Size().y;
        float top = Start(Axis::Y, height);
        for (size_t i = 0; i < column.size(); ++i) {
            Put(*column[i], axis, axis == Axis::X ? left : top, sizes[i].preferred);
            // In the X pass this adds up widths, but top is used only in the Y pass.
            top += sizes[i].preferred;
        }
        left += width + rules.spacing.x;
    }
}

// Grids.

int GridLayout::Columns() const {
    if (rules.columns > 0) return rules.columns;
    // A row of n cells needs n pitches less one spacing, so one spacing is added to the width
    // below: 320 with cells of 100 and spacing 10 gives 330 / 110 = 3.
    float pitch = rules.cellSize.x + rules.spacing.x;
    if (pitch <= 0) return 1;
    // A rounding error must not cost a column.
    return std::max(
        1,
        static_cast<int>(std::floor((GetNode().Size().x - PaddingAlong(Axis::X) + rules.spacing.x + 0.001f) / pitch)));
}

LayoutSize GridLayout::Measure(Axis axis) const {
    auto count = static_cast<int>(Members().size());
    // The last cell has no spacing after it, and no cells at all must add 0 rather than minus one
    // spacing.
    auto length = [&](int cells) {
        return PaddingAlong(axis) +
               std::max(0.f, static_cast<float>(cells) * (Along(rules.cellSize, axis) + Along(rules.spacing, axis)) -
                                 Along(rules.spacing, axis));
    };
    if (axis == Axis::Y) {
        // Rounded up, so 7 children in 3 columns take 3 rows. Without a fixed count this depends
        // on the node's current width, so the width must be settled first.
        float height = length((count + Columns() - 1) / Columns());
        return {height, height, 0};
    }
    if (rules.columns > 0) return {length(std::min(count, rules.columns)), length(std::min(count, rules.columns)), 0};
    // Without a fixed column count, the minimum is one column and the preferred shape is a square.
    return {length(std::min(count, 1)), length(static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))))), 0};
}

void GridLayout::Place(Axis axis) {
    auto members = Members();
    auto count = static_cast<int>(members.size());
    // Only the cells in use are aligned: 2 children in 4 columns are placed as a block of 2.
    int columns = Columns(), cells = axis == Axis::X ? std::min(count, columns) : (count + columns - 1) / columns;
    float size = Along(rules.cellSize, axis), pitch = size + Along(rules.spacing, axis);
    float start = Start(axis, static_cast<float>(cells) * pitch - Along(rules.spacing, axis));
    int inLastLine = count % columns, lastLine = count / columns;
    bool isCentred = rules.centresLastLine && axis == Axis::X && lastLine > 0 && inLastLine > 0;
    float indent = isCentred ? pitch * static_cast<float>(columns - inLastLine) / 2 : 0;
    for (int i = 0; i < count; ++i)
        Put(*members[static_cast<size_t>(i)], axis,
            start + pitch * static_cast<float>(axis == Axis::X ? i % columns : i / columns) +
                (i / columns == lastLine ? indent : 0),
            size);
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::GridLayout>();
