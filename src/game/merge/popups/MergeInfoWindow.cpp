#include "game/merge/popups/MergeInfoWindow.h"

#include "common/events/EventEnum.h"
#include "config/merge/MergeTables.h"

namespace Game {

void MergeInfoWindow::PrivateAwake() {
    EventEnum::REWARD_POPUP.Post();
}

void MergeInfoWindow::OnOpen() {
    options.closed = args.options.closed;
    if (!args.item || args.item == itemConfig) return;
    itemConfig = args.item;
    options = args.options;
    Fill();
}

int MergeInfoWindow::mergeId() const {
    return itemConfig ? int(itemConfig->id) : -1;
}

void MergeInfoWindow::ClickUIMask() {
    if (!CanClose() || !canClickMask) return;
    AnimCloseWindow(options.closed);
}

bool MergeInfoWindow::OnBack() {
    ClickUIMask();
    return true;
}

}
