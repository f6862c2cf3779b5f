#pragma once
#include "framework/Feature.h"

namespace Game {

void AddItemFinder(Feature& feature);

}
