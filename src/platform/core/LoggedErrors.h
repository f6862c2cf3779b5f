#pragma once
#include <string>
#include <vector>

namespace Platform::Log {

// Returns the errors that were logged since the last call, at most the first hundred. Tests and play scripts call it
// to fail on errors that they did not expect. ClearEntries does not affect it.
std::vector<std::string> TakeErrors();

}
