#pragma once
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Recycler.h"
#include "platform/widgets/ScrollView.h"

namespace Platform {

// A list that creates only the visible rows and recycles them as it scrolls. Rows are copies of a template among the
// content's children; other children scroll along. It usually begins at the top, but may grow from any edge.
//   list->bind = {this, &ShopWindow::ShowItem};  // void ShowItem(int index, Node& row)
//   list->SetCount(items.size());
class ListView : public ScrollView {
public:
    Node::Edge start = Node::Edge::Top;  // where the first row lies; set it before the count

    Axis ScrollAxis() const { return start == Node::Edge::Left || start == Node::Edge::Right ? Axis::X : Axis::Y; }

    // Called whenever a row is assigned an item. It may hide the row or reorder it among its siblings.
    Callback<int, Node&> bind;

    void SetTemplate(Node* row);  // defaults to the content's first child
    int Count() const { return count; }
    void SetCount(int items);              // rebinds all visible rows immediately
    void SetTail(float length);            // extra space beyond the last row
    float Pitch() const { return pitch; }  // from row to row
    Node* RowOf(int index) const;          // null while the item is out of view

    // Scrolls an item to the edge where the list begins, or as close as the ends allow; `offset` scrolls further on.
    // With 0 seconds it jumps. An invalid index does nothing. A finger that drags the list keeps it; only a jump moves
    // it all the same.
    void ScrollTo(int index, float seconds = 0, float offset = 0);

    void OnLate() override;
    void OnCopied(const CopyMap& map) override;
    void OnPressBelow(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

private:
    bool StartsAtUpperEnd() const { return start == Node::Edge::Top || start == Node::Edge::Right; }
    float Passed() const;  // the length of the content before the viewport
    void Resize();
    void Fill();
    void Show(int index);

    Ref<Node> pattern;
    Recycler<Ref<Node>> rows;
    int count = 0;
    float pitch = 0, tail = 0;
    Tween scrolling;
};

}
