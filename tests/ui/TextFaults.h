#pragma once
#include <string>
#include <vector>

namespace Platform {
class Node;
}

// Describes every text below `view` that a player should not see as it is: a bare key, an empty title, an unfilled
// placeholder, a count without the sign between its thousands, a word that is broken in the middle, or letters outside
// their box. Hidden texts are checked too, since they appear later.
//
//   EXPECT_THAT(FindTextFaults(window->GetNode()), testing::IsEmpty());
std::vector<std::string> FindTextFaults(Platform::Node& view);
