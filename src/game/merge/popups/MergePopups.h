#pragma once
#include "framework/Feature.h"

namespace Game {

// Says which classes drive the windows of this folder; once at start-up.
void AddMergePopups(Feature& feature);

}
