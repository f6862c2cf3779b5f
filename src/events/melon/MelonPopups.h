#pragma once
// The small windows of the melon events.
#include "events/kit/views/EventNotice.h"
#include "events/melon/SummerWatermelonModel.h"

namespace Game {

// Announces the event. Both buttons lead into the garden.
class UIPopupSummerWatermelonStartController : public EventNotice {
    void OnButton() override;
    void OnCloseClicked() override { OnButton(); }
};

// A melon that has been grown for the first time: the first of `args.rewards`.
class UISummerWatermelonRewardController : public EventNotice {
    void OnOpen() override;
};

// What the boards still held at the end, or only a word if that was nothing.
class UIPopupSummerWatermelonEndController : public EventNotice {
    void OnOpen() override;
};

// Everything that can be grown and found, line by line. Each new find pays a little once.
class UIPopupSummerWatermelonlustratedController : public EventWindow<> {
    void OnOpen() override;
    void ShowLine(const char* grid, int line);
    void ShowFind(Node& cell, int itemId);
    void TakeAward(Ref<Node> cell, int itemId);
    SummerWatermelonModel& Model() const { return Owner<SummerWatermelonModel>(); }
};

}
