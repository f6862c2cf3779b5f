#pragma once
// The host in an event's main window. A bubble comes when something happens, and goes after a while. The view has a
// <Host/>, and the texts have three lines for each moment: "melon2_found_1", "melon2_none_3", ... Where there is no
// room for a host, one that the view hides comes and goes with the bubble.
//
//   EventHost::SayOfSearch(*this, find.prizes ? HostLine::Found : HostLine::None, GetHunt().GetTools());
#include <cstdint>
#include <optional>
#include <string>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

class UIWindow;

enum class HostLine : uint8_t {
    Hello,  // only once a day: the line that the view has
    Found,
    None,  // nothing was there, or nothing goes together
    Gone,  // no tool is left, or the basket is empty
};

class EventHost : public Component {
public:
    static void Say(UIWindow& window, HostLine line);  // does nothing in a window without a host
    static void SayOfSearch(UIWindow& window, std::optional<HostLine> outcome, int toolsLeft);

private:
    void Say(const std::string& event, HostLine line);
    void FallSilent();

    Ref<Node> coming;         // what shows while the host speaks
    int lastSaid = 0;         // of the three, so that none comes twice running
    bool isGoneNext = false;  // It waits until the line before it has been read.
    TimerHandle silence;
};

}
