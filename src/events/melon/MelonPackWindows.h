#pragma once
// The two windows that sell the packs of a melon event. Each keeps the package with which it opened, and closes when
// that one ends.
#include "events/kit/views/EventWindow.h"
#include "events/melon/MelonEvent.h"

namespace Game {

class MelonPackWindow : public EventWindow<> {
protected:
    void OnOpen() override;
    void OnFirstFrame() override;
    int64_t TimeLeft() const override { return Owner<MelonEvent>().GetPackageLeftTime(package); }
    virtual void ShowPack() = 0;
    virtual void OnPacksChanged() { AnimCloseWindow(); }

    const MelonPackageConfig* package = nullptr;  // null if nothing is on sale
    Deal deal;
};

// Sells a plain pack.
class UIPopupSummerWatermelonGiftController : public MelonPackWindow {
    void ShowPack() override;
};

// Sells a pack that brings a second one for nothing.
class UIPopupSummerWatermelonOneAndOneController : public MelonPackWindow {
    void ShowPack() override;
    void OnPacksChanged() override;
};

}
