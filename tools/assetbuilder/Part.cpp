#include "assetbuilder/Part.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <pugixml.hpp>
#include <sstream>

#include "assetbuilder/Problems.h"
#include "platform/core/Words.h"

namespace {

std::shared_ptr<RsvgHandle> Parse(const std::string& svg) {
    return {rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr),
            [](RsvgHandle* handle) { g_clear_object(&handle); }};
}

}

Part Part::Read(const std::string& name, const std::string& file, std::string svg, Problems& problems, Check check) {
    Part part{name, file, std::move(svg)};
    pugi::xml_document document;
    pugi::xml_parse_result result = document.load_buffer(part.svg.data(), part.svg.size());
    pugi::xml_node root = document.child("svg");
    if (!result || !root) {
        problems.Add(file, Platform::LineAt(part.svg, result ? 0 : result.offset),
                     result ? "no <svg> in here" : result.description());
        return part;
    }
    part.width = root.attribute("width").as_float();
    part.height = root.attribute("height").as_float();
    std::istringstream(root.attribute("viewBox").value()) >> part.left >> part.top;
    if (check == Check::Drawable && !Parse(part.svg)) problems.Add(file, 1, "cannot be drawn");
    if (part.width <= 0 || part.height <= 0) problems.Add(file, 1, "<svg> needs width and height in layout units");

    if (pugi::xml_attribute slice = root.attribute("data-slice")) {
        std::istringstream numbers(slice.value());
        for (float& number : part.slice) numbers >> number;
        if (!numbers) problems.Add(file, 1, "data-slice needs four numbers: top right bottom left");
        if (part.slice[0] + part.slice[2] > part.height || part.slice[1] + part.slice[3] > part.width)
            problems.Add(file, 1, "data-slice is larger than the picture");
    }
    return part;
}

void Part::Draw(cairo_t* pen, double x, double y, double width, double height, unsigned color) const {
    std::shared_ptr<RsvgHandle> handle = Parse(svg);
    if (color != NoColor) {
        char style[32];
        int size = std::snprintf(style, sizeof style, "svg{color:#%06X}", color);
        rsvg_handle_set_stylesheet(handle.get(), reinterpret_cast<const guint8*>(style), size, nullptr);
    }
    RsvgRectangle viewport{x, y, width, height};
    rsvg_handle_render_document(handle.get(), pen, &viewport, nullptr);
}

Surface Part::Draw(int pixelsPerUnit, unsigned color) const {
    Surface surface(std::lround(width * pixelsPerUnit), std::lround(height * pixelsPerUnit));
    {
        Pen pen(surface);
        Draw(pen, 0, 0, surface.Width(), surface.Height(), color);
    }
    if (!HasOpenColor()) Tint(surface, color);
    return surface;
}
