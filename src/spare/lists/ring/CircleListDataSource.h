/*
 * Gives a carousel cells that can scale; the count, the sizes and the binding of the items are
 * left to a derived source.
 */
#pragma once
#include "spare/lists/ring/CircleListCell.h"
#include "spare/lists/ring/ScrollDataSource.h"

namespace Game {

// The base of a carousel's data source.
class CircleListDataSource : public ScrollDataSource {
public:
    explicit CircleListDataSource(bool isNeedCircle = true) { IsNeedCircle = isNeedCircle; }
    ScrollCell* CreateCellAtInfo(const ScrollCellTransformInfo* info) override {
        return MakeCellNode("CircleListCell", info).Attach<CircleListCell>();
    }
};

}
