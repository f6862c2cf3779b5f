#include "ui/lists/PageScrollView.h"

#include <stdexcept>

#include "platform/core/Clock.h"
#include "platform/scene/Node.h"

namespace Game {

void PageScrollView::OnCreate() {
    rect = GetNode().Get<ScrollView>();
    if (!rect) throw std::runtime_error("未查询到scrollView");
    content = GetNode().Find("Viewport/Content");
}

int PageScrollView::ChildCount() const {
    return content ? static_cast<int>(std::ranges::count_if(content->Children(), &Node::IsActiveSelf)) : 0;
}

void PageScrollView::UpdatePageCount() {
    if (!content) return;
    pages.clear();
    for (int i = 0, count = ChildCount(); i < count; ++i) {
        float share = static_cast<float>(i) / static_cast<float>(std::max(count - 1, 1));
        pages.push_back(pageScrollType == PageScrollType::Horizontal ? share : 1 - share);
    }
}

float PageScrollView::Position() const {
    return pageScrollType == PageScrollType::Horizontal ? rect->HorizontalPosition() : rect->VerticalPosition();
}

void PageScrollView::SetPosition(float share) {
    rect->Stop();
    pageScrollType == PageScrollType::Horizontal ? rect->SetHorizontalPosition(share)
                                                 : rect->SetVerticalPosition(share);
}

void PageScrollView::OnFrame() {
    auto seconds = static_cast<float>(Clock::FrameTime());
    if (isMoving && !pages.empty()) {
        timer = moveTime > 0 ? timer + seconds / moveTime : 1;
        SetPosition(Lerp(startMovePos, pages[static_cast<size_t>(std::clamp(currentPage, 0, LastPage()))], timer));
        isMoving = timer < 1;
    }
    if (isDragging || !IsAutoScroll) return;
    autoScrollTimer += seconds;
    if (autoScrollTimer < AutoScrollTime) return;
    autoScrollTimer = 0;
    int page = std::clamp(currentPage + autoMoveDir, 0, LastPage());
    if (page >= LastPage())
        autoMoveDir = -1;
    else if (page < 1)
        autoMoveDir = 1;
    ScrollPage(page);
}

void PageScrollView::ScrollPage(int page) {
    isMoving = true;
    currentPage = page;
    timer = 0;
    startMovePos = Position();
    onPageChange(page);
}

void PageScrollView::ScrollPageImmediately(int page) {
    page = std::max(page, 0);
    if (page >= std::ssize(pages)) {
        currentPage = 0;
        return;
    }
    SetPosition(pages[static_cast<size_t>(page)]);
    ScrollPage(page);
}

int PageScrollView::CaculateMinDistancePage() const {
    auto nearest = std::ranges::min_element(pages, {}, [&](float page) { return std::abs(page - Position()); });
    return static_cast<int>(nearest - pages.begin());
}

int PageScrollView::CaculateMinDistancePage(bool isLeft) const {
    return isLeft ? std::min(currentPage + 1, LastPage()) : std::max(currentPage - 1, 0);
}

void PageScrollView::OnBeginDrag(PointerEvent& event) {
    isDragging = true;
    startPosition = event.position;
}

void PageScrollView::OnEndDrag(PointerEvent& event) {
    ScrollPage(CaculateMinDistancePage(event.position.x < startPosition.x));
    isDragging = false;
    autoScrollTimer = 0;
}

}
