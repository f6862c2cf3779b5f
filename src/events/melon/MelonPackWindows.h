#pragma once
// The two windows that sell the packs of a melon event.
#include "events/kit/views/EventWindow.h"
#include "events/melon/MelonEvent.h"

namespace Game {

// Sells a plain pack.
class UIPopupSummerWatermelonGiftController : public EventWindow<> {
    void OnOpen() override;
    void OnFirstFrame() override;
    int64_t TimeLeft() const override { return Owner<MelonEvent>().GetPackageLeftTime(); }
};

// Sells a pack that brings a second one for nothing.
class UIPopupSummerWatermelonOneAndOneController : public EventWindow<> {
    void OnOpen() override { Refresh(); }
    void OnFirstFrame() override;
    int64_t TimeLeft() const override { return Owner<MelonEvent>().GetPackageLeftTime(); }
    void Refresh();
};

}
