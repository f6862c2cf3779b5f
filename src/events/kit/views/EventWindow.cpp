#include "events/kit/views/EventWindow.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "events/kit/views/FollowsSheets.h"
#include "framework/Registry.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/Countdown.h"

namespace Game::EventWindows {

static const EventWindowRow* RowOf(const UIWindow& window) {
    return Registry<EventWindowRow>::Find(&EventWindowRow::path, window.WindowName());
}

TimedEvent& EventOfWindow(const UIWindow& window) {
    const EventWindowRow* row = RowOf(window);
    if (!row)
        throw std::logic_error(window.TypeName() + " has no event: it is not open yet, or no EventSetup names it");
    return *row->event;
}

bool IsOneOpen(const TimedEvent& event) {
    return std::ranges::any_of(UIManager::Instance().ShownWindows(), [&event](const UIWindow* window) {
        const EventWindowRow* row = RowOf(*window);
        return row && row->event == &event && !dynamic_cast<const FollowsSheets*>(window);
    });
}

void RunWindowCountdown(UIWindow& window, Query<int64_t> timeLeft, Callback<> onTimeUp, bool isUnseen) {
    // A lesson must not outlast what it points at. It comes again another time.
    const Callback<> timeUp{&window, [&window, onTimeUp = std::move(onTimeUp)] {
                                GuideSubSystem::Instance().CloseStepsOf(window.WindowName());
                                onTimeUp();
                            }};
    if (isUnseen)
        return void(Every(&window, "TimeLeft", 1, 1, [timeLeft, timeUp, hasEnded = false]() mutable {
            const bool hadEnded = std::exchange(hasEnded, timeLeft() == 0);
            if (hasEnded && !hadEnded) timeUp();
        }));
    Node* time = nullptr;
    for (const char* path : {"Root/TimeText", "Root/TimeGroup", "Root/Top/TimeGroup", "Root/TitleGroup/TimeGroup",
                             "Root/TopGroup/TitleGroup/TimeGroup"})
        if (!time) time = window.FindObj(path);
    if (time) time->Require<Countdown>()->Run(std::move(timeLeft), std::move(timeUp));
}

}
