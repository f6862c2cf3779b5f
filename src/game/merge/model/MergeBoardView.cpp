#include "game/merge/model/MergeBoardView.h"

#include <algorithm>

namespace Game {

MergeBoardView* MergeBoardView::Of(MergeBoardEnum board) {
    auto found = std::find_if(all.rbegin(), all.rend(), [&](auto* view) { return view->BoardId() == board; });
    return found == all.rend() ? nullptr : *found;
}

Vec3 MergeBoardView::PositionOf(MergeBoardEnum board, int cell) {
    const MergeBoardView* view = Of(board);
    return view ? view->CellPosition(cell) : Vec3();
}

}
