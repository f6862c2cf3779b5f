#pragma once
#include "common/events/Event.h"

namespace Game::EventEnum {

// The time of a stray parcel has begun or ended: the badges on the orders change.
inline constexpr Event<> SURPRISE_REFRESH{"SURPRISE_REFRESH"};

}
