#pragma once
#include <set>
#include <string_view>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "framework/Singleton.h"
#include "platform/scene/Node.h"

namespace Game {

class TimedEvent;

// Tells the player whose counter it is that moves on the merge screen: once in a sitting for each event, and one at a
// time. Whoever comes too soon, during a lesson or below the pile of icons is told with its next move.
class CounterNames : public Singleton<CounterNames> {
public:
    void Tell(const Node& counter, const TimedEvent& event);

private:
    OfPlayer<std::set<std::string_view>> told;  // the events' keys
    Ref<Node> shown;
};

}

extern template class Framework::Singleton<Game::CounterNames>;
