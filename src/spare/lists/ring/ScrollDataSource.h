/*
 * Holds the item indices of the run's two ends and moves them on request, wrapping or clamping at
 * the list's limits. The view sets both at layout and then steps one whenever that end of its run
 * changes. The defaults describe an empty list.
 */
#pragma once
#include "spare/lists/ring/ScrollCell.h"

namespace Game {

// Declared only, because the view's header includes this one.
class OptimizeScrollView;

// Supplies the items of an OptimizeScrollView and steps the indices at the two ends of the shown run.
class ScrollDataSource {
public:
    virtual ~ScrollDataSource() = default;

    bool IsNeedCircle = true;  // the first item follows the last
    // These belong to one view's run; two views sharing a source would overwrite each other's
    // ends.
    int currentFrontIndex = 0, currentBackIndex = 0;

    virtual int FetchPrevFrontIndex(OptimizeScrollView&) { return Step(currentFrontIndex, -1); }
    virtual int FetchNextFrontIndex(OptimizeScrollView&) { return Step(currentFrontIndex, 1); }
    virtual int FetchPrevBackIndex(OptimizeScrollView&) { return Step(currentBackIndex, -1); }
    virtual int FetchNextBackIndex(OptimizeScrollView&) { return Step(currentBackIndex, 1); }

    virtual ScrollCell* CreateCellAtInfo(const ScrollCellTransformInfo* info) {
        return MakeCellNode("ScrollCell", info).Attach<ScrollCell>();
    }
    // Must be overridden: with no length and no gap, a layout makes a cell for every item and
    // recycling never starts.
    virtual Vec2 CellSizeForIndex(OptimizeScrollView&, int /*index*/) { return {}; }
    // A layout relies on this to renumber reused cells, so an override must set Idx as well.
    virtual void UpdateItemAtIndex(ScrollCell& cell, int index) { cell.Idx = index; }
    virtual int NumberOfCellsInTableView() { return 0; }

protected:
    static Node& MakeCellNode(const char* name, const ScrollCellTransformInfo* info) {
        Node& node = *Node::Create(name);
        if (info) node.SetPlacement({info->anchorMin, info->anchorMax, info->pivot, {}, node.Size()});
        return node;
    }

private:
    int Step(int& index, int by) {
        int last = NumberOfCellsInTableView() - 1;
        index += by;
        // With five items, stepping back from 0 gives 4 when endless and otherwise stays at 0,
        // which the view takes as the end.
        if (index < 0) return index = IsNeedCircle ? last : 0;
        if (index > last) return index = IsNeedCircle ? 0 : last;
        return index;
    }
};

}
