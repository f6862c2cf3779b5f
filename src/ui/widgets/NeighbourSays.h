#pragma once
// The frame of every question and piece of news, <Question> in the views. A neighbour says it in front of the lane.
// Over an event's window the question stays in that event's scene, and its host asks.
#include <optional>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "ui/widgets/EventScene.h"

namespace Game {

class NeighbourSays : public Component {
public:
    // Without a title the ribbon says whose question it is. `speaker` is a name like "June" or "Lila-glad".
    void Dress(const std::string& title, std::string_view speaker);

private:
    void Show(const EventScene& scene, float height);

    std::optional<EventScene> lane;  // the view's own look, since the next question may come in the same window
};

}
