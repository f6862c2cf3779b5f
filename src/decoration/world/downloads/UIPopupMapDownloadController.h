#pragma once
#include "ui/windows/Window.h"

namespace Game {

struct MapDownloadArgs {
    int areaId = 0;
    Callback<bool> onDownloadComplete;
};

// Tells the player that a new area has to be downloaded. However it is closed, the area's overlay starts the download.
class UIPopupMapDownloadController : public Window<MapDownloadArgs> {
    void PrivateAwake() override;
    void AnimCloseWindow(Callback<> closeCall = {}, CloseMode mode = CloseMode::Destroy) override;
    void OnCloseWindow(bool /*destroy*/) override { StartDownload(); }
    void StartDownload();
};

}
