#pragma once
// The base of an event's windows. It counts the time down in "Root/TimeText" or "Root/TimeGroup" and closes the window
// when the time is up. A view that shows no time (no-time="yes", for windows that come after the end) stays open.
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
        EventWindows::RunWindowCountdown(*this, {this, [this] { return TimeLeft(); }}, {this, [this] { OnTimeUp(); }});
        OnFirstFrame();
    }

protected:
    // Returns the window's event. It is known from OnOpen on, not yet in PrivateAwake.
    template <class Model = TimedEvent>
    Model& Owner() const {
        return dynamic_cast<Model&>(EventWindows::EventOfWindow(*this));
    }
    void BindHelp(std::string_view helpWindow, std::string_view button = "Root/HelpButton") {
        this->BindClick(button, [path = std::string(helpWindow)] { UIManager::Instance().OpenHomeWindow(path); });
    }

    // Returns milliseconds. Override it for a personal timer.
    virtual int64_t TimeLeft() const { return Owner().HasEnded() ? 0 : Owner().GetActivityLeftTime(); }
    virtual void OnTimeUp() { this->AnimCloseWindow(); }
    virtual void OnFirstFrame() {}
};

}
