#pragma once
#include "framework/Feature.h"

namespace Game {

// Registers the common dialogs.
void AddDialogs(Feature& feature);

}
