#pragma once
// The outline of a part as somebody would chalk it on a wall or a floor: dashes along its edge, and a little dust
// within. Games show with it where a thing belongs.
#include "assetbuilder/AtlasPlan.h"

AtlasPlan::Picture DrawInChalk(const Part& part, int pixelsPerUnit);
