#pragma once
#include <string>

namespace Game::TimeUtils {

// The two largest units with words in the player's language, like "2h5m"; what is 0 is left out.
std::string GetTimeString(int seconds);

}
