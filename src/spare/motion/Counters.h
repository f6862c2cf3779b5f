#pragma once
// Counts a number or a progress bar up before the player's eyes. The routines take 30 steps a second; with less time
// than one step they show the end value and call back at once.
//
//   Start(this, CommonUtils::DoNumberJump(&Child<Text>("Score"), before, after, 0.5f));
#include <cstdint>
#include <string>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"
#include "platform/time/Tween.h"

namespace Platform {
class Text;
}

namespace Game::CommonUtils {

Routine DoProgressJump(Ref<Slider> slider, float from, float to, float time, Callback<> callBack = {});

struct NumberJump {
    std::string prefix, suffix;
    Callback<> action;  // runs one step after the end value has appeared
};
Routine DoNumberJump(Ref<Text> text, int from, int to, float time, NumberJump how = {});

// Counts with a tween, which slows down towards the end and goes on while the text is hidden.
Tween DoTextAnim(Text& text, int64_t oldValue, int64_t newValue, float duration, Callback<> onUpdate = {},
                 Callback<> onComplete = {});

}
