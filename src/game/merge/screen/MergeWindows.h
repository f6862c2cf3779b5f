#pragma once
#include "framework/Feature.h"

namespace Game {

// Says which classes drive the windows of the merge screen; once at start-up.
void AddMergeWindows(Feature& feature);

}
