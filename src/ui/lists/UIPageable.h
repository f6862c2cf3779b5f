#pragma once
#include "framework/Game.h"
#include "platform/scene/Node.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

// A light pager for a horizontal scroll view. It does nothing until Init, and a short drag snaps back.
class UIPageable : public Component, public DragReceiver {
public:
    static constexpr float FixedSmooting = 4;
    float smooting = FixedSmooting;     // the speed factor of the current move
    float dragMaxDeltaOfScreen = 0.3f;  // a drag of this share, times the page count, turns the page
    Callback<> OnBeginDragDelegate, OnEndDragDelegate;
    Callback<int> DelegatePageChanged;  // called when the move has ended

    void Init(ScrollView& view, int cellCount, int initIndex);
    void GotoPage(int index, float speed = -1);  // -1: the usual speed
    bool Moving() const { return moving; }

    void OnFrame() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent& event) override;

private:
    Ref<ScrollView> scrollView;
    int pageCount = 0, currentPageIndex = 0, framesMoved = 0;
    float startDragHorizontal = 0, targetHorizontal = 0;
    bool isDrag = false, moving = false, invokeDelegatePageChanged = true;
};

}
