#include "decoration/world/downloads/UIPopupMapDownloadController.h"

#include "common/events/EventEnum.h"

namespace Game {

void UIPopupMapDownloadController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonUpdate", [this] { AnimCloseWindow(); });
}

void UIPopupMapDownloadController::StartDownload() {
    if (MapDownloadArgs asked = std::exchange(args, {}); asked.areaId != 0)
        EventEnum::START_AREA_DOWNLOAD.Raise(asked.areaId, asked.onDownloadComplete);
}

void UIPopupMapDownloadController::AnimCloseWindow(Callback<> closeCall, CloseMode mode) {
    StartDownload();
    Window::AnimCloseWindow(std::move(closeCall), mode);
}

}
