#pragma once
// Finds a place for each picture on one sheet that is as small as possible.
#include <vector>

struct PackBox {
    int width = 0, height = 0;  // wanted
    int x = 0, y = 0;           // found
};

struct PackSize { int width = 0, height = 0; };

// Size 0 when the boxes do not fit on a sheet of `largest` squared. Widths and places are multiples of `step`.
PackSize PackAtlas(std::vector<PackBox>& boxes, int largest, int step);
