#pragma once
// What the Aquarium tells its views.
#include "common/events/Event.h"

namespace Game::EventEnum {

inline constexpr Event<int /*before*/, int /*now*/> FishCultureScoreChange{"FishCultureScoreChange"};
inline constexpr Event<int /*fishId*/> FishCultureGetNewFish{"FishCultureGetNewFish"};

}
