#pragma once
#include <any>
#include <vector>

#include "platform/widgets/Recycler.h"
#include "platform/widgets/ScrollView.h"
#include "spare/containers/SimpleEnumerable.h"
#include "spare/lists/tables/Scrollbar.h"

namespace Game {

// A list or grid of any length whose cells may differ in size. It sits on the content node of a scroll view. The
// content is always 21 views large and is moved back under its cells as it drifts, so positions stay small.
//
// Indexes are fractional: 7.5 is the middle of item 7. The focus point lies `m_Anchor` views from the start edge, and
// the anchor row is the row at that point.
class ScrollViewTable : public Component {
public:
    enum class Axis { Horizontal, Vertical };
    enum class Corner { LeftTop, LeftBottom, RightTop, RightBottom };

    Ref<Node> m_Item;
    int m_Unit = 1;          // cells per row
    float m_Elastic = 0.2f;  // the most overscroll, in views
    Vec2 m_Spacing;
    Axis m_Axis = Axis::Horizontal;
    Corner m_Corner = Corner::LeftTop;  // where index 0 lies
    bool m_Center = false;              // centres each row
    float m_Anchor = 0;
    float m_Align = 0;     // where a shallow cell sits in its row
    bool m_Fixed = false;  // data that fits does not move
    Ref<Scrollbar> scrollbar;
    int maxRenderNumber = 10000;

    Callback<int, Node&, const std::any&> onRender, onRelease;  // onRender may resize the cell
    Callback<> onDragFront, onDragBack, onEndDragFront, onEndDragBack;

    // The owner reads these, and sets `moving` while it moves the content itself.
    int index = 0;
    float baseIndex = 0, startIndex = 0, endIndex = 0, scrollbarValue = 0;
    bool dragging = false, moving = false;

    void SetData(std::vector<std::any> list);
    void SetData(int size);
    void SetIndex(float target);
    void NearIndex(float target);
    void Clear();
    void Stop(bool force = true);
    void Move(float /*distance*/, float /*time*/) {}
    void MoveTo(float /*index*/, float /*time*/) {}
    void OnScreenChanged();
    void SetValue(float value);  // the scrollbar's listener

    void OnCreate() override;
    void OnStart() override;
    void OnLate() override;
    void OnParentChanged() override { changed = true; }
    void OnDestroy() override;

protected:
    void Refresh();

private:
    // Lengths along the scroll axis are measured in the content's space, in the direction in which rows follow.
    struct Edges {
        float start, focus, end;
    };
    struct Row {
        float depth = 0, breadth = 0;
        bool hadLive = false, hasNew = false, isWhole = true;
    };
    Vec2 StartCorner(Vec2 contentPosition) const;
    Edges EdgesAt(Vec2 contentPosition) const;
    float ViewLength() const;
    float DepthOf(const Node& cell) const;
    float BreadthOf(const Node& cell) const;
    float LastIndex() const;
    int RowOf(float target) const;
    int RowEnd(int key) const { return std::min(key + m_Unit, data.Count()); }
    Node* ReferenceCell(int key) const;

    Node& TakeCell(int item);
    void ReleaseCell(int item);
    void Render();
    void RenderPass(int key, float cursor, int step, const Edges& edges);
    Row FillRow(int key, bool mayCreate);
    void PlaceRow(int key, const Row& row, float start);
    void UpdateEnds(const Edges& edges);
    void UpdateScrollbar();
    void Resize();

    void OnScroll();
    void OnBeginDrag(PointerEvent& event);
    void OnDrag(PointerEvent& event);
    void OnEndDrag(PointerEvent& event);
    void Clamp();
    void Shift(int key, float offset);
    void NearIndex(float target, float lastIndex);
    void BringToEdge(float edge, float target, float lastIndex);

    Ref<ScrollView> scrollView;
    Ref<Node> viewRect;
    std::vector<std::any> items;
    SimpleEnumerable<std::any> data;
    Recycler<Ref<Node>> renders;
    int aliveCount = 0;  // the spare cells that are still active
    int maxIndex = 0;    // the first index of the last row
    Vec2 anchor, shift, layout, lastMovePos;
    float focusAnchor = 0, beginPos = 0, endPos = 0, basePos = 0, baseOffset = 0;
    bool atFront = false, atBack = false, atBoth = false, fitted = false, changed = true, renderFlag = false;
    bool dragFront = false, dragBack = false, endDragFront = false, endDragBack = false;
};

}
