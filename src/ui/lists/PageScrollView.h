#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

enum class PageScrollType { Horizontal, Vertical };

// Turns the scroll view on its node into a pager. Each active child of "Viewport/Content" is a page, any drag turns one
// page, and it can cycle back and forth by itself.
class PageScrollView : public Component, public DragReceiver {
public:
    float moveTime = 0.3f, AutoScrollTime = 3;
    bool IsAutoScroll = false;
    PageScrollType pageScrollType = PageScrollType::Horizontal;
    Callback<int> onPageChange;  // called whenever a move starts

    void UpdatePageCount();
    int ChildCount() const;
    void ScrollPage(int page);
    void ScrollPageImmediately(int page);
    int CaculateMinDistancePage() const;
    int CaculateMinDistancePage(bool isLeft) const;

    void OnCreate() override;
    void OnStart() override { UpdatePageCount(); }
    void OnFrame() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent& event) override;

private:
    float Position() const;
    void SetPosition(float share);
    int LastPage() const { return std::max(static_cast<int>(pages.size()) - 1, 0); }

    Ref<ScrollView> rect;
    Ref<Node> content;
    std::vector<float> pages;
    float timer = 0, startMovePos = 0, autoScrollTimer = 0;
    int currentPage = 0, autoMoveDir = 1;
    bool isMoving = false, isDragging = false;
    Vec2 startPosition;
};

}
