#include "ui/lists/UIPageable.h"

#include "platform/scene/Layout.h"

namespace Game {

void UIPageable::Init(ScrollView& view, int cellCount, int initIndex) {
    constexpr float AtOnce = 100;
    scrollView = &view;
    if (view.Content()) RebuildNow(*view.Content());  // the first move comes before the first layout step
    pageCount = cellCount;
    GotoPage(initIndex, AtOnce);
}

void UIPageable::GotoPage(int index, float speed) {
    if (pageCount <= 0) return;
    index = std::clamp(index, 0, pageCount - 1);
    invokeDelegatePageChanged = index != currentPageIndex;
    currentPageIndex = index;
    targetHorizontal = static_cast<float>(index) / static_cast<float>(std::max(pageCount - 1, 1));
    framesMoved = 0;
    isDrag = false;
    moving = true;
    smooting = speed == -1 ? FixedSmooting : speed;
}

void UIPageable::OnFrame() {
    constexpr float StepPerFrame = 0.05f;
    if (isDrag || !moving || !scrollView) return;
    float progress = static_cast<float>(++framesMoved) * StepPerFrame * smooting;
    scrollView->Stop();
    scrollView->SetHorizontalPosition(Lerp(scrollView->HorizontalPosition(), targetHorizontal, progress));
    if (progress < 1) return;
    moving = false;
    smooting = FixedSmooting;
    if (invokeDelegatePageChanged) DelegatePageChanged(currentPageIndex);
}

void UIPageable::OnBeginDrag(PointerEvent&) {
    if (!scrollView) return;
    isDrag = moving = true;
    startDragHorizontal = scrollView->HorizontalPosition();
    OnBeginDragDelegate();
}

void UIPageable::OnEndDrag(PointerEvent&) {
    if (!scrollView) return;
    OnEndDragDelegate();
    float dragged = scrollView->HorizontalPosition() - startDragHorizontal;
    bool turns = std::abs(dragged) * static_cast<float>(pageCount) >= dragMaxDeltaOfScreen;
    GotoPage(currentPageIndex + (!turns ? 0 : dragged >= 0 ? 1 : -1));
}

}
