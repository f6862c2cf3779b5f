#pragma once
#include "platform/time/Tween.h"
#include "platform/widgets/Recycler.h"
#include "platform/widgets/ScrollView.h"

namespace Platform {

// A vertical list that creates only the visible rows and recycles them as it scrolls. Rows are copies of a template
// among the content's children; other children scroll along.
//   list->bind = {this, &ShopWindow::ShowItem};  // void ShowItem(int index, Node& row)
//   list->SetCount(items.size());
class ListView : public ScrollView {
public:
    // Called whenever a row is assigned an item. It may hide the row or reorder it among its siblings.
    Callback<int, Node&> bind;

    void SetTemplate(Node* row);  // defaults to the content's first child
    int Count() const { return count; }
    void SetCount(int items);      // rebinds all visible rows immediately
    void SetTail(float height);    // extra space below the last row
    Node* RowOf(int index) const;  // null while the item is out of view

    // Scrolls an item to the top edge, or as close as the ends allow; `offset` scrolls further up. With 0 seconds it
    // jumps. An invalid index does nothing.
    void ScrollTo(int index, float seconds = 0, float offset = 0);

    void OnLate() override;
    void OnCopied(const CopyMap& map) override;
    void OnPressBelow(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

private:
    float Above() const;  // the content's height above the viewport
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
