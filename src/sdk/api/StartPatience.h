#pragma once
// A start waits ten seconds for what the player can do without. For the rest it waits as long as anything comes: until
// no server has said a word for ten seconds. Time in the background does not count.
//
//   if (patience.IsOver()) BeginWithout();
#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/net/Http.h"

namespace Sdk {

class StartPatience {
public:
    bool IsOver() const { return IsLongAgo(begin); }
    bool IsLineSilent() const { return IsLongAgo(std::max(begin, Platform::Http::LastHeardAt())); }

private:
    static bool IsLongAgo(double time) { return Platform::Clock::GameTime() - time > 10; }

    double begin = Platform::Clock::GameTime();
};

}
