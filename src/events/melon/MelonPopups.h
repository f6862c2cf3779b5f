#pragma once
// The small windows of the melon events.
#include "events/kit/views/EventNotice.h"
#include "events/melon/MelonEvent.h"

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

// What the boards still held at the end, or only a word if that was nothing. However it is closed, the rewards fly to
// where they are kept.
class UIPopupSummerWatermelonEndController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
    void ClickUIMask() override {}
    bool OnBack() override;
};

// The album: everything that can be found, line by line. Each new find pays a little once.
class MelonAlbumWindow : public EventWindow<> {
protected:
    bool ClosesWithRun() const final { return true; }
    // Fills the cells of a line. The view has at least one, whose name begins with "Cell"; the others are copies.
    void ShowLine(Node& grid, int line);
    virtual void OnAwardTaken() {}  // the model has paid it just now
    virtual void OnAwardSeen() {}   // it has flown to the bar

private:
    void ShowFind(Node& cell, int itemId);
    void TakeAward(Ref<Node> cell, int itemId);
    MelonEvent& Event() const { return Owner<MelonEvent>(); }
};

class UIPopupSummerWatermelonlustratedController : public MelonAlbumWindow {
    void OnOpen() override;
};

}
