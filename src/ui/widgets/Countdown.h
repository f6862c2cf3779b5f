#pragma once
#include <cstdint>
#include <string>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

// Shows the time that is left, in the first text on or below its node. Views use <Countdown name="Time"/>, or put
// class="Countdown" on a text of their own.
//
//   Child<Countdown>("Root/Time").Run([] { return Race().GetActivityLeftTime(); }, {this, [this] { CloseNow(); }});
//
// It asks for the time in every frame in which it is shown, so it follows clock changes and extensions by itself.
class Countdown : public Component {
public:
    // `onEnd` is called when the time reaches zero, once, and never from inside Run. Without it the text stays at zero.
    void Run(Query<int64_t> millisecondsLeft, Callback<> onEnd = {});
    void Stop();

    // Turns milliseconds into the text. The default is CommonUtils::FormatLongToTimeStr.
    Query<std::string, int64_t> format;

    void OnShow() override { Refresh(); }
    void OnFrame() override;

private:
    int64_t Refresh();  // returns the milliseconds left

    Query<int64_t> timeLeft;
    Callback<> ended;
    int64_t shownSeconds = -1;
    bool hasEnded = false;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::Countdown>();
