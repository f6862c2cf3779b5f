#include "Icon.h"

#include <algorithm>
#include <sstream>

namespace {

struct Place { double x, y, size; };  // upper left corner and size, as shares of the square

// Back to front. Copies overlap as a small heap, so that x2 and x3 stay readable at 30 pixels.
const std::vector<Place>& PlacesOf(int copies) {
    static const std::vector<Place> one{{0, 0, 1}}, two{{0, 0, .68}, {.32, .3, .68}},
        three{{.22, 0, .56}, {0, .38, .56}, {.44, .42, .56}},
        five{{.1, 0, .44}, {.46, 0, .44}, {0, .34, .46}, {.54, .34, .46}, {.24, .46, .52}};
    return copies == 2 ? two : copies == 3 ? three : copies == 5 ? five : one;
}

constexpr Place BadgePlace{0, 0, .46};
constexpr double ShadowDrop = .045, ShadowStrength = .28;
constexpr unsigned ShadowColor = 0x4A2C1C;

void SetColor(cairo_t* pen, unsigned rgb, double alpha = 1) {
    cairo_set_source_rgba(pen, (rgb >> 16 & 255) / 255., (rgb >> 8 & 255) / 255., (rgb & 255) / 255., alpha);
}

}

bool Icon::Parse(const std::string& text, Icon& icon, std::string& problem) {
    std::istringstream words(text);
    std::string word;
    if (!(words >> icon.picture)) {
        problem = "an icon needs a glyph or the name of a part";
        return false;
    }
    while (words >> word) {
        if (word == "x2" || word == "x3" || word == "x5") icon.copies = word[1] - '0';
        else if (word == "flat") icon.flat = true;
        else if (word[0] == '+' && word.size() > 1) icon.badge = word.substr(1);
        else if (word[0] == '#' && word.size() == 7 && word.find_first_not_of("0123456789abcdefABCDEF", 1) == word.npos)
            icon.tint = std::stoul(word.substr(1), nullptr, 16);
        else {
            problem = "unknown mark '" + word + "' (there are x2, x3, x5, +glyph, #RRGGBB, flat)";
            return false;
        }
    }
    return true;
}

Surface Icon::Draw(const EmojiFont& font, const FindPart& findPart, std::string& problem) const {
    Surface picture(Pixels, Pixels);
    auto paint = [&](const std::string& name, Place place) {
        double x = place.x * Pixels, y = place.y * Pixels, size = place.size * Pixels;
        Pen pen(picture);
        if (name[0] > 0) {  // no glyph begins with a plain letter
            const Part* part = findPart(name);
            if (!part) {
                problem = "there is no part '" + name + "'";
                return false;
            }
            double scale = size / std::max(part->width, part->height) * .94;
            double width = part->width * scale, height = part->height * scale;
            return part->Draw(pen, x + (size - width) / 2, y + (size - height) / 2, width, height);
        }
        std::string reason;
        Surface glyph = font.Draw(name, reason);
        if (!glyph) {
            problem = "'" + name + "' " + reason;
            return false;
        }
        double scale = size / Pixels;
        cairo_translate(pen, x, y + (size - glyph.Height() * scale) / 2);
        cairo_scale(pen, scale, scale);
        cairo_set_source_surface(pen, glyph.Get(), 0, 0);
        cairo_pattern_set_filter(cairo_get_source(pen), scale == 1 ? CAIRO_FILTER_NEAREST : CAIRO_FILTER_BEST);
        cairo_paint(pen);
        return true;
    };

    for (Place place : PlacesOf(copies))
        if (!paint(this->picture, place)) return {};
    if (!badge.empty() && !paint(badge, BadgePlace)) return {};

    if (tint != 0xFFFFFF) {
        Pen pen(picture);
        SetColor(pen, tint);
        cairo_set_operator(pen, CAIRO_OPERATOR_MULTIPLY);
        Surface shape(Pixels, Pixels);
        { Pen copy(shape); cairo_set_source_surface(copy, picture.Get(), 0, 0); cairo_paint(copy); }
        cairo_mask_surface(pen, shape.Get(), 0, 0);
    }
    if (flat) return picture;

    // The shadow needs a little room below, so the picture moves up by what the glyph leaves free above.
    Surface result(Pixels, Pixels);
    Pen pen(result);
    constexpr int up = 2;
    SetColor(pen, ShadowColor, ShadowStrength);
    cairo_mask_surface(pen, picture.Get(), 0, static_cast<int>(ShadowDrop * Pixels + .5) - up);
    cairo_set_source_surface(pen, picture.Get(), 0, -up);
    cairo_paint(pen);
    return result;
}
