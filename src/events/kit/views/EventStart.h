#pragma once
// The window that announces an event and starts it. During the preview "Root/Soon" stands in the place of "Root/Steps",
// and the button only closes. The window stays open when the preview ends.
//
//   class UIPopupTreasureHuntStartController : public EventStart {
//       Callback<> Starter() const override { return [] { TreasureHuntModel::Instance().BeginHunt(); }; }
//   };
#include <string>

#include "events/kit/views/EventNotice.h"

namespace Game {

class EventStart : public EventNotice {
protected:
    void PrivateAwake() override;
    void OnOpen() override { ShowPhase(); }
    void OnTimeUp() override;
    void OnButton() override;

    // Returns what starts the event. It runs when the button has closed the window, unless the preview still lasts.
    virtual Callback<> Starter() const = 0;

private:
    void ShowPhase();

    std::string buttonText;  // of the view, for when the preview is over
};

}
