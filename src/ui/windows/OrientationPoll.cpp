#include "ui/windows/OrientationPoll.h"

#include <optional>
#include <utility>

namespace Game {

Routine SetFullScreenIOS() {
    constexpr double period = 0.67;
    std::optional<Sdk::ScreenOrientation> known;
    while (true) {
        co_await Seconds(period);
        Sdk::ScreenOrientation orientation = Sdk::SableNativeBridge::GetScreenOrientation();
        if (std::exchange(known, orientation) != orientation) EventEnum::SCREEN_ORIENTATION_CHANGED.Post(orientation);
    }
}

}
