#pragma once
#include "common/events/EventEnum.h"

namespace Game {

inline constexpr Event<int /*score*/> SoloRacingScored{EventEnum::SOLO_RACING_FLY_SUCCESS};

}
