#pragma once
// Pixels to draw on, premultiplied as cairo keeps them.
#include <cairo.h>

#include <cstdint>
#include <memory>
#include <string>

class Surface {
public:
    Surface() = default;
    Surface(int width, int height)
        : surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy) {}

    explicit operator bool() const { return surface != nullptr; }
    cairo_surface_t* Get() const { return surface.get(); }
    int Width() const { return cairo_image_surface_get_width(Get()); }
    int Height() const { return cairo_image_surface_get_height(Get()); }
    uint32_t* Row(int y) const {
        return reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(Get()) +
                                           size_t(y) * cairo_image_surface_get_stride(Get()));
    }

private:
    std::shared_ptr<cairo_surface_t> surface;
};

// A pen on a surface; its changes are finished when it goes.
class Pen {
public:
    explicit Pen(const Surface& surface) : surface(surface), context(cairo_create(surface.Get())) {}
    ~Pen() {
        cairo_destroy(context);
        cairo_surface_flush(surface.Get());
    }
    Pen(const Pen&) = delete;
    operator cairo_t*() const { return context; }

private:
    Surface surface;
    cairo_t* context;
};

// Colours as authors write them, #RRGGBB.
bool ParseColor(const std::string& text, unsigned& rgb);
void SetColor(cairo_t* pen, unsigned rgb, double alpha = 1);
// Multiplies what is drawn by a colour.
void Tint(const Surface& surface, unsigned rgb);
