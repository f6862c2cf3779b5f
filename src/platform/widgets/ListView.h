#pragma once
#include <vector>

#include "platform/time/Tween.h"
#include "platform/widgets/ScrollView.h"

namespace Platform {

// A long list, from top to bottom, made of the few rows that are in view: a row that leaves at one end comes back at
// the other and shows another item. Rows are copies of a template among the content's children; other children scroll
// along.
//   list->bind = {this, &ShopWindow::ShowItem};  // void ShowItem(int index, Node& row)
//   list->SetCount(items.size());
class ListView : public ScrollView {
public:
    // Each time a row comes to show an item. It may hide the row and move it among its siblings.
    Callback<int, Node&> bind;

    void SetTemplate(Node* row);  // else the content's first child
    int Count() const { return count; }
    void SetCount(int items);      // binds all rows in view anew, inside the call
    void SetTail(float height);    // room below the last row
    Node* RowOf(int index) const;  // none while the item is out of view

    // Brings an item to the upper edge, or as near as the ends allow; the offset moves the content further up.
    // 0 seconds: at once. No such item: nothing happens.
    void ScrollTo(int index, float seconds = 0, float offset = 0);

    void OnLate() override;
    void OnCopied(const CopyMap& map) override;
    void OnPressBelow(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

private:
    struct Row {
        int index;  // -1: free
        Ref<Node> node;
    };
    float Above() const;  // how much of the content lies above the window
    void Resize();
    void Fill();
    void Show(int index);

    Ref<Node> pattern;
    std::vector<Row> rows;
    int count = 0;
    float pitch = 0, tail = 0;
    Tween scrolling;
};

}
