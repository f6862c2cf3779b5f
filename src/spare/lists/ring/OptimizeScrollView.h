#pragma once
#include <memory>

#include "platform/scene/Layout.h"
#include "platform/widgets/ScrollView.h"
#include "spare/containers/CircleLinkedList.h"
#include "spare/lists/ring/ScrollDataSource.h"

namespace Game {

// Shows the items of a data source along one axis of the scroll view on its node, endlessly if the source says so. The
// cells form a ring, because one index may be on screen twice: those from the front node to the back node are shown,
// and the others are hidden spares.
class OptimizeScrollView : public Component {
public:
    using CellNode = CircleLinkedNode<Ref<ScrollCell>>;
    int spacing = 0;

    ScrollDataSource& GetDataSource() const { return *dataSource; }
    void SetDataSource(std::shared_ptr<ScrollDataSource> source) { dataSource = std::move(source); }  // does not reload

    void OnCreate() override;
    void OnLate() override;

    // Layout.
    virtual void ReloadData(bool resetPos);
    virtual void RefreshCellView() { LayOutFrom(0, 1); }
    void UpdateContentSize();
    void ResetScrollContentPos();
    ScrollCell* CreateScrollCell();
    ScrollCell* CreateCell(int index);

    // Recycling. The fetches that add a cell return false at the end of a list that is not endless.
    virtual void UpdateFrontAndBackNode();
    void UpdateFrontAndBackFetchState();
    bool FrontNodePreviousFetch();
    bool BackNodeNextFetch();
    void FrontNodeNextFetch();
    void BackNodePreviousFetch();
    Vec3 GetFrontPrevPos() const;
    Vec3 GetBackNextPos() const;
    bool IsInViewPort(Vec2 position, const ScrollCell& cell) const;

    virtual void AdjustScrollContent() {}  // runs late in each frame while `isAdjusting` is set
    virtual void ProcessNode(CellNode*& /*node*/, bool /*isOnlyCurrent*/) {}  // runs after an end has changed

protected:
    void LayOutFrom(int first, int step);
    Axis ScrollAxis() const { return scrollView->settings.horizontal ? Axis::X : Axis::Y; }
    Vec2 Forward() const { return ScrollAxis() == Axis::X ? Vec2{1, 0} : Vec2{0, -1}; }
    float Gap() const { return static_cast<float>(spacing); }
    float LengthOf(const ScrollCell& cell) const {
        return ScrollAxis() == Axis::X ? cell.GetWidth() : cell.GetHeight();
    }
    static Vec2 PositionOf(const ScrollCell& cell) { return {cell.GetPosX(), cell.GetPosY()}; }
    template <class Visit>
    void ForEachShown(Visit visit) const {
        for (CellNode* node = frontNode; node; node = node == backNode ? nullptr : node->Next) visit(*node);
    }

    Ref<ScrollView> scrollView;
    Ref<Node> scrollContent, viewPortTransform;
    bool isAdjusting = false;
    CellNode *frontNode = nullptr, *backNode = nullptr;

private:
    float InViewPort(Vec2 position) const;  // the distance from the viewport's start
    float ViewPortLength() const { return Along(viewPortTransform->Size(), ScrollAxis()); }
    void Recycle();
    void PlaceEnd(CellNode*& end, int index, Vec3 position, Vec2 size);
    void FillIfInView(ScrollCell& cell);

    CircleLinkedList<Ref<ScrollCell>> circleList;
    std::shared_ptr<ScrollDataSource> dataSource = std::make_shared<ScrollDataSource>();
    Vec2 frontPrevSizeDelta;
    bool isFrontPrevFetch = false, isFrontNextFetch = false, isBackPrevFetch = false, isBackNextFetch = false;
};

}
