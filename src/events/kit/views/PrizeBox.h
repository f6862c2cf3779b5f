#pragma once
// A window with a closed box. The first press opens it and shows the prize, the second lets the prize fly to the bar
// and closes the window. The prize has been paid before: the box only tells it.
//
//   event.Window<PrizeBox>(UINameConst::UICoinSpinOpenBox, {.rewards = sample});
//
//   UserData::Instance().AddRes(rewards, reason);
//   UIManager::OpenAt<PrizeBox>(UINameConst::UICoinSpinOpenBox, PrizeBoxArgs::Paid(rewards));
//
// Its view has the animation "SpeedRaceBox" or one with the same states, and holds an <ErrandBox>.
#include "events/kit/views/EventWindow.h"
#include "game/rewards/CurrencyGroupManager.h"

namespace Game {

struct PrizeBoxArgs {
    ResList rewards;
    int look = 0;                                  // see ShowBox; with 0 the boxes stay as the view has them
    Callback<> opened = {};                        // The prize lies open.
    Callback<> collected = {};                     // It is on its way, and the window has closed.
    CurrencyGroupManager::Expected expected = {};  // keeps the prize off the bar until it flies

    // Make it in the step that pays, even if the window opens later.
    static PrizeBoxArgs Paid(const ResList& rewards, int look = 0) {
        return {.rewards = rewards, .look = look, .expected = CurrencyGroupManager::Instance().Expect(rewards)};
    }
};

class PrizeBox : public EventWindow<PrizeBoxArgs> {
public:
    void PrivateAwake() override;

protected:
    void OnOpen() override;
    void ClickUIMask() override {}
    virtual void OnCollect() {}  // runs before the prize flies

private:
    void OnPress();
    void OpenBox();
    void Collect();

    bool isOpen = false;
};

// Shows only that one of a group's children "1", "2", "3" and so on.
void ShowLook(Node& group, int look);
// The same for boxes. The last one serves all places from its own on.
void ShowBox(Node& group, int place);

}
