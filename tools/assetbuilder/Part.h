#pragma once
// One SVG file of art/parts: a piece of the interface with its natural size and the borders that do not stretch.
#include <string>

#include "assetbuilder/Surface.h"

class Problems;

struct Part {
    std::string name, file, svg;
    float width = 0, height = 0;
    float slice[4] = {};  // top, right, bottom, left

    static Part Read(const std::string& name, const std::string& file, std::string svg, Problems& problems);
    // Draws it as large as the given rectangle.
    void Draw(cairo_t* pen, double x, double y, double width, double height) const;
    Surface Draw(int pixelsPerUnit, unsigned tint) const;
};
