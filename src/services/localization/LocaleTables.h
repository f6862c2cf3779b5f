#pragma once
#include <map>
#include <string>

#include "platform/data/OrderedMap.h"

namespace Game {

// Texts by locale code and key.
using LocaleTables = std::map<std::string, Platform::OrderedMap<std::string, std::string>, std::less<>>;

}
