#pragma once
#include <string>
#include <vector>

namespace Platform {
class Node;
}

// Describes everything below `view` that is on the screen but of no use to a player: what lies beyond the end of a
// scroll view that does not move that way, texts that nobody can see or that are written across each other, and buttons
// below something else or without a use. A motion may be hiding what comes into sight later, so only faults that last
// count.
//
//   EXPECT_THAT(FindUseFaults(window->GetNode()), testing::IsEmpty());
std::vector<std::string> FindUseFaults(Platform::Node& view);
