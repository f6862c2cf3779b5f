#pragma once
#include "events/kit/views/EventNotice.h"
#include "ui/dialogs/UIPopupNoticeController.h"

namespace Game {

struct SwappedBrushes {
    ResData paid;  // for all brushes that were left
};

// After the end: tells what the brushes that were left have brought.
class UIPopupMomentsLightFailController : public Window<SwappedBrushes> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override { Collect(); }
    void ClickUIMask() override {}
    bool OnBack() override;
    void Collect();
};

// Asks about brushes and pages. "No" and the close button mean the same, and it has closed by the time it calls back.
class UIPopupMomentsLightNoticeController : public UIPopupNoticeController {
    void Finish(Choice choice, Callback<> callback) override;
};

}
