#pragma once
// The base of an event's windows. It counts the time down in "Root/TimeText", "Root/TimeGroup" or "Root/Top/TimeGroup"
// and closes the window when the phase or the run in which it was opened is over. A view that shows no time
// (no-time="yes", for windows that come after the end) stays open, unless ClosesWithRun says otherwise.
//
//   class UIPopupCandyMainController : public EventWindow<> {
//       void PrivateAwake() override { BindHelp(UINameConst::UIPopupCandyHelp); }
//       void OnOpen() override { Child<Text>("Root/Score").SetText(...); }
//   };
//
// Register it with EventSetup::Window, which tells it its event. Twin events can therefore share a window class.
#include <cstdint>
#include <memory>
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
bool IsOneOpen(const TimedEvent& event);
void RunWindowCountdown(UIWindow& window, Query<int64_t> timeLeft, Callback<> timeUp, bool isUnseen);
}

// A window that gave it stays open while a copy of it exists.
using Busy = std::shared_ptr<const void>;

template <class Arguments = NoArgs>
class EventWindow : public Window<Arguments> {
public:
    void OnStart() final {
        FollowEvent();
        auto timeLeft = [this] { return Owner().ActivityId == run ? TimeLeft() : 0; };
        EventWindows::RunWindowCountdown(*this, {this, timeLeft}, {this, [this] { HandleTimeUp(); }}, ClosesWithRun());
        Every(this, "GoOn", 1, 1, [this] {
            if (hasStayed && Owner().IsRunning()) HandleTimeUp();
        });
        OnFirstFrame();
    }
    void OnCloseClicked() override {
        if (!IsBusy()) Window<Arguments>::OnCloseClicked();
    }
    void ClickUIMask() override {
        if (!IsBusy()) Window<Arguments>::ClickUIMask();
    }
    bool OnBack() override { return IsBusy() || Window<Arguments>::OnBack(); }

protected:
    // Returns the window's event. It is known from OnOpen on, not yet in PrivateAwake.
    template <class Model = TimedEvent>
    Model& Owner() const {
        return dynamic_cast<Model&>(EventWindows::EventOfWindow(*this));
    }
    void BindHelp(std::string_view helpWindow, std::string_view button = "Root/HelpButton") {
        this->BindClick(button, [path = std::string(helpWindow)] { UIManager::Instance().OpenHomeWindow(path); });
    }

    // For an animation that must be seen to its end: until the last copy of the answer is gone, nobody can close the
    // window and its time does not end. Hold it in the routine that plays, so that it ends with it for whatever reason.
    //
    //   const Busy busy = StayOpen();
    //   co_await Seconds(2);
    [[nodiscard]] Busy StayOpen() {
        Busy busy = held.lock();
        if (busy) return busy;
        held = busy = Busy(this, [window = Ref<EventWindow>(this)](const void*) {
            if (window) window->EndBusy();
        });
        OnBusy(true);
        return busy;
    }
    bool IsBusy() const { return !held.expired(); }

    // Returns milliseconds. Override it for a timer of its own.
    virtual int64_t TimeLeft() const { return Owner().Phase() == phase ? Owner().PhaseTimeLeft() : 0; }
    // Override it to go on in the event's next phase or run. If the window stays to tell the end, this is called again
    // when the server prolongs the run.
    virtual void OnTimeUp() { this->AnimCloseWindow(); }
    // Override it for a window that shows how the run stands, but no time.
    virtual bool ClosesWithRun() const { return false; }
    virtual void OnFirstFrame() {}
    virtual void OnBusy(bool /*isBusy*/) {}

private:
    void FollowEvent() {
        run = Owner().ActivityId;
        phase = Owner().Phase();
    }
    void HandleTimeUp() {
        isTimeUp = IsBusy();
        if (isTimeUp) return;
        FollowEvent();
        hasStayed = !Owner().IsRunning();
        OnTimeUp();
    }
    void EndBusy() {
        OnBusy(false);
        if (std::exchange(isTimeUp, false)) After(this, 0, [this] { HandleTimeUp(); });
    }

    std::string run;
    EventPhase phase = EventPhase::Closed;
    std::weak_ptr<const void> held;
    bool isTimeUp = false;   // while it was busy
    bool hasStayed = false;  // beyond the end, if it is still open
};

}
