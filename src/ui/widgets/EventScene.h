#pragma once
// How the event's window looks that lies in front. What the game asks there stays in that scene.
#include <optional>
#include <string>

#include "framework/Game.h"
#include "platform/draw/Texture.h"
#include "ui/widgets/Accent.h"

namespace Game {

class UIWindow;

struct EventScene {
    SpritePtr picture, host;  // host: a face, or null
    Color ground;             // what the picture ends in
    AccentColors accent;
    std::string title;

    // Returns nothing when something else than an event's window lies below `above`.
    static std::optional<EventScene> Below(const UIWindow& above);
};

}
