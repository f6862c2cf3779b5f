#pragma once
#include "spare/lists/ring/OptimizeScrollView.h"

namespace Game::Lists {

// A recycling list that can put its last item at the top. Feed it with a ListViewDataSource.
class ListView : public OptimizeScrollView {
public:
    enum class VerticalFillOrder { TOP_DOWN, BOTTOM_UP };

    bool IsTopDown() const { return verticalFill == VerticalFillOrder::TOP_DOWN; }
    void SetVerticalFill(VerticalFillOrder order, bool isResetPos) {
        if (order == verticalFill) return;
        verticalFill = order;
        ReloadData(isResetPos);
    }
    void RefreshCellView() override { IsTopDown() ? OptimizeScrollView::RefreshCellView() : RefreshBottomUpCellView(); }
    void RefreshBottomUpCellView() { LayOutFrom(GetDataSource().NumberOfCellsInTableView() - 1, -1); }

private:
    VerticalFillOrder verticalFill = VerticalFillOrder::TOP_DOWN;
};

}
