#pragma once
// Finds places for pictures on sheets that are as few and as small as possible.
#include <vector>

struct PackBox {
    int width = 0, height = 0;    // wanted
    int sheet = 0, x = 0, y = 0;  // found
};

struct PackSize {
    int width = 0, height = 0;
};

// The sheets, none larger than `largest` squared; no sheets at all when a single box does not fit. Neighbours in the
// list lie on the same sheet. Widths and places are multiples of `step`.
std::vector<PackSize> PackAtlas(std::vector<PackBox>& boxes, int largest, int step);
