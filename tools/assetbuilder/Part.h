#pragma once
// One SVG file of art/parts: a piece of the interface with its natural size and the borders that do not stretch.
#include <string>

#include "assetbuilder/Surface.h"

class Problems;

struct Part {
    std::string name, file, svg;
    float width = 0, height = 0;
    float left = 0, top = 0;  // of its viewBox
    float slice[4] = {};      // top, right, bottom, left

    // Checking that it can be drawn takes a millisecond on every build, too long for the hundreds of a world.
    enum class Check { Drawable, WellFormed };
    static Part Read(const std::string& name, const std::string& file, std::string svg, Problems& problems,
                     Check check = Check::Drawable);
    // Draws it as large as the given rectangle.
    void Draw(cairo_t* pen, double x, double y, double width, double height, unsigned color = NoColor) const;
    Surface Draw(int pixelsPerUnit, unsigned color) const;

    // Some drawings leave the colour of their main surfaces open ("currentColor"); the others are multiplied by it.
    static constexpr unsigned NoColor = 0xFFFFFFFF;
    bool HasOpenColor() const { return svg.find("currentColor") != svg.npos; }
};
