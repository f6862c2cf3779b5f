#pragma once
// An event's small window with one button: start, help, fail or end. Its view is an <EventNotice>. Most need no class:
//
//   event.Window<EventNotice>(endWindowPath);
//   UIManager::OpenAt<EventNotice>(endWindowPath, {.rewards = paid, .then = {this, &Model::Next}});
#include "events/kit/views/EventWindow.h"

namespace Game {

struct EventNoticeArgs {
    ResList rewards;  // fills the view's "Root/Rewards"; they are only shown
    Callback<> then;  // runs when the player has closed the window, however
};

class EventNotice : public EventWindow<EventNoticeArgs> {
public:
    void PrivateAwake() override;
    void OnCloseClicked() override {
        if (!IsBusy()) AnimCloseWindow(args.then);
    }

    // Leaves the home screen for the merge board. It does nothing on the board.
    static void GoToBoard();

protected:
    void OnOpen() override;
    virtual void OnButton() { AnimCloseWindow(args.then); }
};

}
