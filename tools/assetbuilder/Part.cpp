#include "Part.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

#include "Problems.h"

Part Part::Read(const std::string& name, const std::string& file, std::string svg, Problems& problems) {
    Part part{name, file, std::move(svg)};
    pugi::xml_document document;
    pugi::xml_parse_result result = document.load_buffer(part.svg.data(), part.svg.size());
    pugi::xml_node root = document.child("svg");
    if (!result || !root) {
        auto line = 1 + std::count(part.svg.begin(), part.svg.begin() + (result ? 0 : result.offset), '\n');
        problems.Add(file, static_cast<int>(line), result ? "no <svg> in here" : result.description());
        return part;
    }
    part.width = root.attribute("width").as_float();
    part.height = root.attribute("height").as_float();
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

bool Part::Draw(cairo_t* pen, double x, double y, double width, double height) const {
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr);
    if (!handle) return false;
    RsvgRectangle viewport{x, y, width, height};
    bool drawn = rsvg_handle_render_document(handle, pen, &viewport, nullptr);
    g_object_unref(handle);
    return drawn;
}
