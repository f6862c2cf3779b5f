#include "decoration/world/downloads/UIPopupMapDownloadController.h"

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"

namespace Game {

void UIPopupMapDownloadController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonUpdate", [this] { AnimCloseWindow(); });
}

void UIPopupMapDownloadController::AnimCloseWindow(Callback<> closeCall, bool destroy) {
    if (MapDownloadArgs asked = std::exchange(args, {}); asked.areaId != 0)
        EventDispatcher::Instance().DispatchEventImmediately(EventEnum::START_AREA_DOWNLOAD, asked.areaId,
                                                             asked.onDownloadComplete);
    Window::AnimCloseWindow(std::move(closeCall), destroy);
}

}
