#pragma once
// The base of an event's windows. It counts the time down in "Root/TimeText", "Root/TimeGroup" or "Root/Top/TimeGroup"
// and closes the window when the phase or the run in which it was opened is over. A view that shows no time
// (no-time="yes", for windows that come after the end) stays open.
//
//   class UIPopupCandyMainController : public EventWindow<> {
//       void PrivateAwake() override { BindHelp(UINameConst::UIPopupCandyHelp); }
//       void OnOpen() override { Child<Text>("Root/Score").SetText(...); }
//   };
//
// Register it with EventSetup::Window, which tells it its event. Twin events can therefore share a window class.
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "events/kit/model/TimedEvent.h"
#include "ui/windows/Window.h"

namespace Game {

// Says which event the window at a path belongs to.
struct EventWindowRow {
    std::string path;
    TimedEvent* event;
};

namespace EventWindows {
TimedEvent& EventOfWindow(const UIWindow& window);
void RunWindowCountdown(UIWindow& window, Query<int64_t> timeLeft, Callback<> timeUp);
}

template <class Arguments = NoArgs>
class EventWindow : public Window<Arguments> {
public:
    void OnStart() final {
        FollowEvent();
        auto timeLeft = [this] { return Owner().ActivityId == run ? TimeLeft() : 0; };
        EventWindows::RunWindowCountdown(*this, {this, timeLeft}, {this, [this] { HandleTimeUp(); }});
        OnFirstFrame();
    }
    void OnCloseClicked() override {
        if (!isBusy) Window<Arguments>::OnCloseClicked();
    }
    void ClickUIMask() override {
        if (!isBusy) Window<Arguments>::ClickUIMask();
    }
    bool OnBack() override { return isBusy || Window<Arguments>::OnBack(); }

protected:
    // Returns the window's event. It is known from OnOpen on, not yet in PrivateAwake.
    template <class Model = TimedEvent>
    Model& Owner() const {
        return dynamic_cast<Model&>(EventWindows::EventOfWindow(*this));
    }
    void BindHelp(std::string_view helpWindow, std::string_view button = "Root/HelpButton") {
        this->BindClick(button, [path = std::string(helpWindow)] { UIManager::Instance().OpenHomeWindow(path); });
    }

    // While it is busy, with an animation that must be seen to its end, nobody can close it and its time does not end.
    void SetBusy(bool busy) {
        isBusy = busy;
        if (!isBusy && std::exchange(isTimeUp, false)) HandleTimeUp();
    }
    bool IsBusy() const { return isBusy; }

    // Returns milliseconds. Override it for a timer of its own.
    virtual int64_t TimeLeft() const { return Owner().Phase() == phase ? Owner().PhaseTimeLeft() : 0; }
    // Override it to go on in the event's next phase or run.
    virtual void OnTimeUp() { this->AnimCloseWindow(); }
    virtual void OnFirstFrame() {}

private:
    void FollowEvent() {
        run = Owner().ActivityId;
        phase = Owner().Phase();
    }
    void HandleTimeUp() {
        isTimeUp = isBusy;
        if (isBusy) return;
        FollowEvent();
        OnTimeUp();
    }

    std::string run;
    EventPhase phase = EventPhase::Closed;
    bool isBusy = false, isTimeUp = false;
};

}
