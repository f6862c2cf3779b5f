#pragma once
#include "framework/Feature.h"

namespace Game {

// Says which classes drive the common windows; once at start-up.
void AddDialogs(Feature& feature);

}
