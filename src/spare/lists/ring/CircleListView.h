#pragma once
#include "spare/lists/ring/OptimizeScrollView.h"

namespace Game {

namespace CircleListDelegate {
using SelectDelegate = Callback<int, Node&>;  // the item's index and its cell
}

// A carousel. The cell nearest to the marker is selected, and after every drag, step or jump it glides onto the marker.
class CircleListView : public OptimizeScrollView, public DragReceiver {
public:
    Ref<Node> centerSelectTransform;  // the marker, a sibling of the content
    bool enableScale = true;
    float moveToCenterSpeed = 10, selectItemScale = 1, unselectItemScale = 0.5f;

    void SetSelectDelegate(CircleListDelegate::SelectDelegate callback) { selectDelegate = std::move(callback); }
    void ScrollToIndex(int index);
    void LeftScroll() { StepSelection(&CellNode::Next); }
    void RightScroll() { StepSelection(&CellNode::Previous); }

    void UpdateItemScale();
    float FindSelectNodePos();  // selects the nearest cell and returns the content coordinate that centres it
    void FindCurrentPos();
    void TriggerSelect();

    void OnCreate() override;
    void AdjustScrollContent() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    float Marker() const { return Along(centerSelectTransform->LocalPosition().XY(), ScrollAxis()); }
    float Coordinate() const { return Along(scrollContent->LocalPosition().XY(), ScrollAxis()); }
    void SetCoordinate(float value);
    float CentringCoordinate(const ScrollCell& cell) const;
    void StepSelection(CellNode* CellNode::*neighbour);
    void GlideToNearest();

    float targetPos = 0, speed = 0;
    CircleListDelegate::SelectDelegate selectDelegate;
    CellNode* currentSelectNode = nullptr;
};

}
