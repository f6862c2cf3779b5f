#pragma once
#include <string>

namespace Game::TimeUtils {

// The two largest units with words in the player's language, like "2h5m"; what is 0 is left out.
std::string GetTimeString(int seconds);
std::string FormatString(int num1, int num2, const std::string& unit1, const std::string& unit2);

}

namespace Game::CommonUtils {
using TimeUtils::FormatString;
using TimeUtils::GetTimeString;
}
