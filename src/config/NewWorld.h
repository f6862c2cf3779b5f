#pragma once
// Whether the player decorates the lane, or rooms as in the game's first years. Some tables come in an edition for
// each. Asked anew at every lookup; the A/B switches put their own answer in here.

namespace Config {

inline bool (*isNewWorld)() = [] { return true; };

}
