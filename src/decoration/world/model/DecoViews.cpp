/*
 * Supplies the default view routines: AsyncLoad reports completion at once, and the others end or
 * return an empty Routine.
 */
#include "decoration/world/model/DecoViews.h"

namespace Game {

Routine ItemView::AsyncLoad(Ref<Node>, Callback<> onFinished, bool) {
    onFinished();
    co_return;
}

Routine ItemView::Hide(Animate) {
    co_return;
}

Routine ItemView::PlayShowAnimation() {
    return {};
}

Routine NodeView::ChangeItem(int, SwapAnimations) {
    return {};
}

Routine NodeView::ReplaceItem(int, SwapAnimations) {
    return {};
}

}
