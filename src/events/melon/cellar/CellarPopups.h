#pragma once
// The album and the list of prizes of the melon events with a cellar.
#include <vector>

#include "events/melon/MelonPopups.h"
#include "events/melon/cellar/MelonCellarModel.h"

namespace Game {

// A card for each line, with what the whole line pays, and a bar for all of them.
class UIPopupCellarlustratedController : public MelonAlbumWindow {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnAwardTaken() override;
    void OnAwardSeen() override;
    void ShowCards();
    MelonCellarModel& Model() const { return Owner<MelonCellarModel>(); }

    std::vector<PaidPrize> unseen;
    Busy prizesToShow;
};

// Each level with its prize. The current one shines, those before it are ticked.
class UIPopupSummerWatermelonRewardDetailsController : public EventWindow<> {
    void OnOpen() override;
    bool ClosesWithRun() const override { return true; }
    void ScrollTo(const Node& row);  // to the middle, as far as the list goes
    void ShowProgress(Node& content, const Node& row, const MelonCellarModel& model);
};

}
