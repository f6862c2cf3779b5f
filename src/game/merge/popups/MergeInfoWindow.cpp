#include "game/merge/popups/MergeInfoWindow.h"

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "config/merge/MergeTables.h"

namespace Game {

void MergeInfoWindow::PrivateAwake() {
    BindClick("Root/Panel/Frame/CloseButton", [this](Node&) { ClickUIMask(); });
    EventDispatcher::Instance().DispatchEvent(EventEnum::REWARD_POPUP);
}

void MergeInfoWindow::SetInfomations(const TableMergeItem& config, MergeInfoOptions newOptions) {
    if (itemConfig == &config) {
        options.closed = std::move(newOptions.closed);
        return;
    }
    itemConfig = &config;
    options = std::move(newOptions);
    Fill();
}

int MergeInfoWindow::mergeId() const {
    return itemConfig ? int(itemConfig->id) : -1;
}

void MergeInfoWindow::ClickUIMask() {
    if (!CanClose() || !canClickMask) return;
    AnimCloseWindow([closed = options.closed] {
        if (closed) closed();
    });
}

bool MergeInfoWindow::OnBack() {
    ClickUIMask();
    return true;
}

}
